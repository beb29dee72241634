import type { State, Visit } from './state'

/**
 * The table of a page's states, for `States`. `ParamsByState` lists the parameters of each state:
 *
 *     interface StoreStates {
 *       store: { id: string; style?: string }
 *       'store.product': { product: ProductRecord }
 *     }
 *     const states = new States<StoreStates>({ … })
 *
 * The compiler then checks the views, `go` and the guards' redirects against that list. A page with few
 * states can leave out `ParamsByState`: the compiler infers the list from the parameters of the views.
 */
export type StateTable<ParamsByState> = {
  [Name in keyof ParamsByState]: State<ParamsByState[Name], OuterParams<ParamsByState, Name>>
}

/** For code that works with the states of any page. */
export type AnyStates = Record<string, object>

export type VisitOf<ParamsByState> = Visit<keyof ParamsByState & string>

/** The state that a guard shows instead. */
export type Target<ParamsByState> = {
  [Name in keyof ParamsByState]: object extends GivenParams<ParamsByState, Name>
    ? { name: Name; params?: GivenParams<ParamsByState, Name> }
    : { name: Name; params: GivenParams<ParamsByState, Name> }
}[keyof ParamsByState]

/**
 * The parameters for opening a state. Parameters of its outer states can be left out: they stay as they are.
 */
export type GivenParams<ParamsByState, Name extends keyof ParamsByState> = Clearable<
  Without<ParamsByState[Name], keyof OuterParams<ParamsByState, Name>> &
    Partial<OuterParams<ParamsByState, Name>>
>

/** Some of the parameters of any one state. */
export type ChangedParams<ParamsByState> = {
  [Name in keyof ParamsByState]: Partial<GivenParams<ParamsByState, Name>>
}[keyof ParamsByState]

/** The parameters of a state's outer states: for "store.club.plan" those of "store" and "store.club". */
type OuterParams<
  ParamsByState,
  Name,
  Outer extends string = '',
> = Name extends `${infer Next}.${infer Rest}`
  ? ParamsOf<ParamsByState, `${Outer}${Next}`> &
      OuterParams<ParamsByState, Rest, `${Outer}${Next}.`>
  : unknown

type ParamsOf<ParamsByState, Name> = Name extends keyof ParamsByState
  ? ParamsByState[Name]
  : unknown
type Without<Params, Names> = { [Name in keyof Params as Exclude<Name, Names>]: Params[Name] }
/** Optional parameters can also be null, which removes them. */
type Clearable<Params> = {
  [Name in keyof Params]: object extends Pick<Params, Name> ? Params[Name] | null : Params[Name]
}
