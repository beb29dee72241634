import type { State, Visit } from './declared-state'

/**
 * The table of a page's states, for `States`. `Own` lists the parameters of each state by its name:
 *
 *     interface StoreStates {
 *       store: { id: string; style?: string }
 *       'store.product': { product: ProductRecord }
 *     }
 *     const states = new States<StoreStates>({ … })
 *
 * The compiler then checks the views, `go` and the guards' redirects against that list. A page with few
 * states can leave out `Own`: the compiler infers the list from the parameters of the views.
 */
export type StateTable<Own> = {
  [Name in keyof Own]: State<Own[Name], ParamsAround<Own, Name>>
}

/** For code that works with the states of any page. */
export type AnyStates = Record<string, object>

export type VisitOf<Own> = Visit<keyof Own & string>

/** The state that a guard shows instead. */
export type Target<Own> = {
  [Name in keyof Own]: object extends GivenParams<Own, Name>
    ? { name: Name; params?: GivenParams<Own, Name> }
    : { name: Name; params: GivenParams<Own, Name> }
}[keyof Own]

/** The parameters for going to a state. Those of the states around it can be left out: they stay. */
export type GivenParams<Own, Name extends keyof Own> = Clearable<
  Without<Own[Name], keyof ParamsAround<Own, Name>> & Partial<ParamsAround<Own, Name>>
>

/** Some of the parameters of any one state. */
export type ChangedParams<Own> = {
  [Name in keyof Own]: Partial<GivenParams<Own, Name>>
}[keyof Own]

/** The parameters of the states around a state: for "store.club.plan" those of "store" and "store.club". */
type ParamsAround<Own, Name, Outer extends string = ''> = Name extends `${infer Next}.${infer Rest}`
  ? ParamsOf<Own, `${Outer}${Next}`> & ParamsAround<Own, Rest, `${Outer}${Next}.`>
  : unknown

type ParamsOf<Own, Name> = Name extends keyof Own ? Own[Name] : unknown
type Without<Params, Names> = { [Name in keyof Params as Exclude<Name, Names>]: Params[Name] }
/** Optional parameters can also be null, which removes them. */
type Clearable<Params> = {
  [Name in keyof Params]: object extends Pick<Params, Name> ? Params[Name] | null : Params[Name]
}
