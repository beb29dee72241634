import { basicSettings } from '../tools/basic-settings'
import { lazyService } from '../tools/lazy-service'
import { createCalls } from './calls'
import { addClientFunctions, type Client } from './client'

type AllBackendCalls = ReturnType<typeof createCalls>

/**
 * Sends requests to the backend. Each backend call is a function, some of them in groups:
 *
 *     await orvix().signOut()
 *     await orvix().merchants.getDetails(storeId)
 */
export interface BackendClient extends Client, AllBackendCalls {}

/**
 * The global variable `Orvix`, through which other scripts reach the backend client. It can also hold two
 * classes, for the cart and for analytics. The script `pellmora-widget-bundle.js` sets only these two.
 */
interface OrvixGlobal extends Partial<BackendClient> {
  CartStore?: unknown
  AnalyticsDispatcher?: unknown
}

declare global {
  var Orvix: OrvixGlobal | undefined
}

/**
 * Turns `record` into a backend client by adding all functions of a client. The record keeps its other
 * members. `apiKey` is the key of the site on which the client works.
 */
export function createBackendClient(
  record: object = {},
  apiKey = basicSettings.defaultApiKey,
): BackendClient {
  const client = addClientFunctions(record, apiKey)
  return Object.assign(client, createCalls(client))
}

/** Returns this window's backend client, which is also the global `Orvix`. */
export const orvix = lazyService((): BackendClient => {
  globalThis.Orvix ??= {}
  const existing = globalThis.Orvix
  // If `_doJSON` exists, another of our scripts has already created the client.
  return existing._doJSON ? (existing as BackendClient) : createBackendClient(existing)
})
