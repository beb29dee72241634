import type { State, Visit } from './declared-state'

/**
 * A page's states as `States` takes them. `Own` says what each of them is given, by its name:
 *
 *     interface StoreStates {
 *       store: { id: string; style?: string }
 *       'store.product': { product: ProductRecord }
 *     }
 *     const states = new States<StoreStates>({ … })
 *
 * Then the compiler holds views, moves and redirects to it. A page with few states may leave it out:
 * it follows from what their views say of their parameters.
 */
export type StateTable<Own> = {
  [Name in keyof Own]: State<Own[Name], ParamsAround<Own, Name>>
}

/** The states of a page that is not known here. */
export type AnyStates = Record<string, object>

export type VisitOf<Own> = Visit<keyof Own & string>

/** Where a guard leads instead. */
export type Target<Own> = {
  [Name in keyof Own]: object extends GivenParams<Own, Name>
    ? { name: Name; params?: GivenParams<Own, Name> }
    : { name: Name; params: GivenParams<Own, Name> }
}[keyof Own]

/** What is given on the way to a state. The states around it may have what they need already. */
export type GivenParams<Own, Name extends keyof Own> = Clearable<
  Without<Own[Name], keyof ParamsAround<Own, Name>> & Partial<ParamsAround<Own, Name>>
>

/** Any parameters of a state that may be shown. */
export type ChangedParams<Own> = {
  [Name in keyof Own]: Partial<GivenParams<Own, Name>>
}[keyof Own]

/** For "store.club.plan" those of "store" and of "store.club". */
type ParamsAround<Own, Name, Outer extends string = ''> = Name extends `${infer Next}.${infer Rest}`
  ? ParamsOf<Own, `${Outer}${Next}`> & ParamsAround<Own, Rest, `${Outer}${Next}.`>
  : unknown

type ParamsOf<Own, Name> = Name extends keyof Own ? Own[Name] : unknown
type Without<Params, Names> = { [Name in keyof Params as Exclude<Name, Names>]: Params[Name] }
type Clearable<Params> = {
  [Name in keyof Params]: object extends Pick<Params, Name> ? Params[Name] | null : Params[Name]
}
