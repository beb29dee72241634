import { backendSettings } from '../tools/backend-settings'
import { service } from '../tools/service'
import { callsOf } from './calls'
import { type Client, createClient } from './client'

type Calls = ReturnType<typeof callsOf>

/** The backend client: the way to the backend, and every operation by group and name. */
export interface Orvix extends Client, Calls {}

/**
 * What stands under the global name. The cart store and the analytics dispatcher live there too,
 * and on a merchant's own page there is nothing but those two.
 */
interface OrvixGlobal extends Partial<Orvix> {
  CartStore?: unknown
  AnalyticsDispatcher?: unknown
}

declare global {
  var Orvix: OrvixGlobal | undefined
}

/** A client of its own. `record` becomes the client and keeps what it already carries. */
export function createOrvix(record: object = {}, apiKey = backendSettings.defaultApiKey): Orvix {
  const client = createClient(record, apiKey)
  return Object.assign(client, callsOf(client))
}

/**
 * This window's client, which is the global `Orvix` as well. A window that loads a second script
 * with a client in it keeps the one it has.
 */
export const orvix = service((): Orvix => {
  globalThis.Orvix ??= {}
  const present = globalThis.Orvix
  return present._doJSON ? (present as Orvix) : createOrvix(present)
})
