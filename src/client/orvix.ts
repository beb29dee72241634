import { backendSettings } from '../tools/backend-settings'
import { service } from '../tools/service'
import { callsOf } from './calls'
import { type Client, createClient } from './client'

type Calls = ReturnType<typeof callsOf>

/** The backend client: how requests are sent, and all calls of the backend by group and name. */
export interface Orvix extends Client, Calls {}

/**
 * The global `Orvix`. It also holds the classes of the cart store and the analytics dispatcher. On a
 * merchant's own page it has only these two, and no client.
 */
interface OrvixGlobal extends Partial<Orvix> {
  CartStore?: unknown
  AnalyticsDispatcher?: unknown
}

declare global {
  var Orvix: OrvixGlobal | undefined
}

/** Creates another client. `record` becomes that client and keeps the members that it has. */
export function createOrvix(record: object = {}, apiKey = backendSettings.defaultApiKey): Orvix {
  const client = createClient(record, apiKey)
  return Object.assign(client, callsOf(client))
}

/**
 * This window's client, which is also the global `Orvix`. A second script that contains a client uses the
 * one that exists.
 */
export const orvix = service((): Orvix => {
  globalThis.Orvix ??= {}
  const present = globalThis.Orvix
  return present._doJSON ? (present as Orvix) : createOrvix(present)
})
