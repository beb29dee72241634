import { API_ERROR } from '../../src/client/api-result'
import type { Operation } from '../../src/client/operation'
import type { operations } from './operations'
import { flagOf, numberOf, type RequestParameters, recordOf, textOf, textsOf } from './parameters'
import { Refusal } from './refusal'
import { milesBetween, type Point } from './shop/places'
import type { Store } from './shop/stores'
import type { Customer } from './state/customer'
import type { Database } from './state/database'
import type { Session } from './state/sessions'

const METERS_PER_MILE = 1609.344

/**
 * A request for one of the backend's operations, with everything that its answer depends on. Methods
 * such as `text` and `number` read a parameter by its name.
 */
export class BackendCall {
  constructor(
    readonly database: Database,
    readonly session: Session,
    readonly now: Date,
    readonly parameters: RequestParameters,
    /** Whether the browser sent back cookies of an earlier answer. */
    readonly browserHasCookies: boolean,
    private readonly pathValues: Record<string, string>,
  ) {}

  /** The part of the request's path that replaces `{name}` in the operation's path. */
  pathValue(name: string): string {
    const segment = this.pathValues[name]
    if (segment === undefined) throw new Error(`This operation's path has no {${name}}.`)
    return segment
  }

  text(name: string): string {
    return textOf(this.parameters[name])
  }

  texts(name: string): string[] {
    return textsOf(this.parameters[name])
  }

  number(name: string, otherwise?: number): number {
    return numberOf(this.parameters[name], otherwise)
  }

  flag(name: string): boolean {
    return flagOf(this.parameters[name])
  }

  recordValue(name: string): RequestParameters {
    return recordOf(this.parameters[name])
  }

  /** Refuses the request if the parameter is missing or blank. */
  requiredText(name: string): string {
    const text = this.text(name).trim()
    if (text) return text
    throw new Refusal(API_ERROR.missingParameter, `Please give the ${name.replaceAll('_', ' ')}.`)
  }

  /** The stores of the merchant's site that sends the request. */
  get stores() {
    return this.database.getStoresOfSite(this.text('api_key'))
  }

  storesNear(position: Point, meters: number) {
    const isNear = ({ address }: Store) =>
      milesBetween(address.location.coordinates, position) * METERS_PER_MILE <= meters
    return this.stores.filter(isNear)
  }

  /** The signed-in shopper. Refuses the request of a guest. */
  get customer(): Customer {
    if (this.session.customer) return this.session.customer
    throw new Refusal(API_ERROR.authorizationError, 'Please sign in first.')
  }

  /** The part of the list that the request's `skip` and `limit` select. */
  selectPage<Item>(items: Item[], limit = 20): Item[] {
    const skip = this.number('skip')
    return items.slice(skip, skip + this.number('limit', limit))
  }
}

/** Answers an operation: returns the data, or throws a `Refusal`. */
export type Handler<Data = unknown> = (call: BackendCall) => Data

/**
 * For each operation of the backend, the type of the function that answers it. If a function is missing,
 * the compiler reports an error.
 */
type HandlersOf<Table> = {
  [Name in keyof Table]: Table[Name] extends Operation<infer Call>
    ? Handler<ReturnType<Call>>
    : HandlersOf<Table[Name]>
}

export type Handlers = HandlersOf<typeof operations>
