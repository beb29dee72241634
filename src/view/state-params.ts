import type { HistoryEntry, ScreenDefinition } from './state'

/**
 * The states of a page by their names. Each state defines a screen. `ParamsByState` lists the states'
 * parameters, so that the compiler can check them:
 *
 *     interface StoreStates {
 *       store: { id: string; style?: string }
 *       'store.product': { product: ProductRecord }
 *     }
 *     const router = new Router<StoreStates>({ … })
 *
 * Without `ParamsByState`, the compiler takes the parameters from the `view` functions of the states.
 */
export type StateTable<ParamsByState> = {
  [Name in keyof ParamsByState]: ScreenDefinition<
    ParamsByState[Name],
    ParamsOfOuterStates<ParamsByState, Name>
  >
}

/** For code that works with the states of any page, whose parameters the compiler can't know. */
export type AnyParamsByState = Record<string, object>

export type HistoryEntryOf<ParamsByState> = HistoryEntry<keyof ParamsByState & string>

/** The state that a guard shows in place of the requested one, with its parameters. */
export type Redirect<ParamsByState> = {
  [Name in keyof ParamsByState]: object extends ParamsToOpen<ParamsByState, Name>
    ? { name: Name; params?: ParamsToOpen<ParamsByState, Name> }
    : { name: Name; params: ParamsToOpen<ParamsByState, Name> }
}[keyof ParamsByState]

/**
 * The parameters for opening a state. Inside a store, a link to a product can leave out the store's own
 * parameters: they stay as they are.
 */
export type ParamsToOpen<ParamsByState, Name extends keyof ParamsByState> = OptionalCanBeNull<
  Without<ParamsByState[Name], keyof ParamsOfOuterStates<ParamsByState, Name>> &
    Partial<ParamsOfOuterStates<ParamsByState, Name>>
>

/**
 * Some parameters of the current screen. The compiler can't know which screen that is, so it accepts the
 * parameters of every screen.
 */
export type ParamsToUpdate<ParamsByState> = {
  [Name in keyof ParamsByState]: Partial<ParamsToOpen<ParamsByState, Name>>
}[keyof ParamsByState]

/**
 * The parameters of the screens around a screen. For "store.club.plan", these are the parameters of "store"
 * and "store.club".
 */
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
/** An optional parameter can also be null: this removes the parameter, even if it has a default. */
type OptionalCanBeNull<Params> = {
  [Name in keyof Params]: object extends Pick<Params, Name> ? Params[Name] | null : Params[Name]
}
