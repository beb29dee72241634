import type { HistoryEntry, StateDefinition } from './state'

/**
 * The table of a page's states, for its `Router`. A state is the definition of a screen. `ParamsByState` lists
 * the parameters of each state:
 *
 *     interface StoreStates {
 *       store: { id: string; style?: string }
 *       'store.product': { product: ProductRecord }
 *     }
 *     const states = new Router<StoreStates>({ … })
 *
 * The compiler then checks the views, `go` and the guards' redirects against that list. A page with few
 * states can leave out `ParamsByState`: the compiler infers the list from the parameters of the views.
 */
export type StateTable<ParamsByState> = {
  [Name in keyof ParamsByState]: StateDefinition<
    ParamsByState[Name],
    ParamsOfOuterStates<ParamsByState, Name>
  >
}

/** In place of a page's own `ParamsByState`, for code that works with any page. */
export type AnyParamsByState = Record<string, object>

export type HistoryEntryOf<ParamsByState> = HistoryEntry<keyof ParamsByState & string>

/** The state that a guard shows in place of the requested one, with its parameters. */
export type Redirect<ParamsByState> = {
  [Name in keyof ParamsByState]: object extends ParamsToOpen<ParamsByState, Name>
    ? { name: Name; params?: ParamsToOpen<ParamsByState, Name> }
    : { name: Name; params: ParamsToOpen<ParamsByState, Name> }
}[keyof ParamsByState]

/**
 * The parameters for opening a state. Parameters of its outer states can be left out: they stay as they are.
 */
export type ParamsToOpen<ParamsByState, Name extends keyof ParamsByState> = OptionalCanBeNull<
  Without<ParamsByState[Name], keyof ParamsOfOuterStates<ParamsByState, Name>> &
    Partial<ParamsOfOuterStates<ParamsByState, Name>>
>

/** For `updateParams`: some parameters of the state that shows, whichever state that is. */
export type ParamsToUpdate<ParamsByState> = {
  [Name in keyof ParamsByState]: Partial<ParamsToOpen<ParamsByState, Name>>
}[keyof ParamsByState]

/** The parameters of the states around a state: for "store.club.plan" those of "store" and "store.club". */
type ParamsOfOuterStates<
  ParamsByState,
  Name,
  Outer extends string = '',
> = Name extends `${infer Next}.${infer Rest}`
  ? ParamsOf<ParamsByState, `${Outer}${Next}`> &
      ParamsOfOuterStates<ParamsByState, Rest, `${Outer}${Next}.`>
  : unknown

type ParamsOf<ParamsByState, Name> = Name extends keyof ParamsByState
  ? ParamsByState[Name]
  : unknown
type Without<Params, Names> = { [Name in keyof Params as Exclude<Name, Names>]: Params[Name] }
/** Optional parameters can also be null, which removes them. */
type OptionalCanBeNull<Params> = {
  [Name in keyof Params]: object extends Pick<Params, Name> ? Params[Name] | null : Params[Name]
}
