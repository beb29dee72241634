import { backendSettings } from '../tools/backend-settings'
import { newGuid } from '../tools/new-guid'
import { getQueryAndHash } from '../tools/url-switch'
import { API_ERROR, type ApiResult, apiCodeMatch } from './api-result'
import { findHostByTestSwitch, getChatSocketUrl, removeTestSwitches, toKnownHost } from './hosts'
import { createPagedCall, type PagedCall } from './paged-call'
import { PellmoraSDKError } from './sdk-error'
import { type Pending, type RequestSettings, sendRequest } from './send-request'

export interface InitParams {
  /** The site's key. */
  api_key: string
  /** The URL of the backend's host, like "https://api.pellmora.example". */
  api_host?: string
  /** The random id of this visit, which goes with each request that has the key. */
  api_guid?: string
}

type Fields = Record<string, unknown>

/**
 * Sends requests to the backend, with the site's key.
 *
 * Our pages replace `_performAjaxCall` or `_doJSON` to send requests through another window. So always call
 * them on the client, as in `client._doJSON(…)`: a saved reference would bypass the replacement.
 */
export interface Client {
  API_ERROR: typeof API_ERROR
  apiCodeMatch: typeof apiCodeMatch

  /** Must be called before the first request with the site's key. */
  init(params: InitParams): void
  setAPIKey(key: string): void
  getAPIKey(): string
  /** Sets the random id of this visit, which goes with the site's key and with usage statistics. */
  setGUID(guid: string): void
  getGUID(): string
  /** Sets the name of the page or app that sends the requests, like "app://storefront.12". */
  setClientOrigin(origin: string | undefined): void
  getClientOrigin(): string | undefined
  _validateNonEmptyString(field: string, value: unknown): void

  /**
   * Sets the backend's host. `name` is one of our three hosts, or a URL with a test switch that chooses
   * one, like "page.html?pellmora-staging". Any other text chooses the production host.
   */
  setAPIHost(name?: string | null): void
  /** Sets the backend's host to `origin`, which can be any URL, like "http://127.0.0.1:4000". */
  setAPIHostByOrigin(origin: string): void
  getAPIHost(): string
  /** Returns the first part of all backend URLs, like "https://api.pellmora.example/api/v1". */
  getAPIPath(host: string): string
  /** Returns the full URL of the chat's socket. */
  getWebsocketPath(): string
  /** Returns a URL from its first "?" on. The default is the URL of this page. */
  _getQueryString(url?: string): string
  /**
   * Returns the backend's host that a page's URL chooses, as in "page.html?pellmora-staging". For any
   * other URL, this returns the production host, or undefined if `ignoreDefault` is true.
   */
  _getHostByQueryString(text?: string | null, ignoreDefault?: boolean): string | undefined
  /** Returns the full URL for a path of the backend. A full URL is returned unchanged. */
  _getUrl(path: string): string
  /** Removes our test switches, like "?pellmora-staging", from the URL of a merchant's page. */
  _sanitizeUrl(url: string): string

  /** Sends a request. All other functions that send requests end up calling this one. */
  _performAjaxCall(request: RequestSettings): Pending<unknown>
  /** Sends a request to a path of the backend, or to a full URL. */
  _do(
    type: RequestSettings['dataType'],
    method: RequestSettings['type'],
    path: string,
    data?: object,
  ): Pending<unknown>
  /**
   * Sends a request with the site's key, the visit's id and the client origin, and adds these three fields to
   * the caller's `data`. With `bypass_key`, the three fields aren't sent.
   */
  _doJSON(
    method: RequestSettings['type'],
    path: string,
    data?: object,
    bypass_key?: boolean,
  ): Pending<ApiResult>
  getJSON<Data>(path: string, data?: object, bypass_key?: boolean): Pending<ApiResult<Data>>
  postJSON<Data>(path: string, data?: object, bypass_key?: boolean): Pending<ApiResult<Data>>
  deleteJSON<Data>(path: string, data?: object, bypass_key?: boolean): Pending<ApiResult<Data>>
  /** Loads a page or a script as text, without the shopper's cookies. */
  _getHTTP(url: string, data?: object): Pending<string>
  /**
   * Creates the function for a list that is loaded page by page. For example, this loads the items 21 to 30:
   *
   *     client.SkippableMethod(path)({ text: 'red' }).skip(20).limit(10).on()
   */
  SkippableMethod<Data>(path: string): (params?: Fields) => PagedCall<Data>
}

/** Adds a backend client's functions to `record`, and returns `record`, which keeps its other members. */
export function addClientFunctions(record: object, defaultApiKey: string): Client {
  const state = {
    api_host: '',
    api_key: '',
    api_guid: newGuid(),
    client_origin: undefined as string | undefined,
    sdk_initialized: false,
  }

  const members: Client = {
    API_ERROR,
    apiCodeMatch,

    init(params) {
      if (!params?.api_key) throw new PellmoraSDKError('init must be call with api_key')
      state.api_key = params.api_key
      if (params.api_host) client.setAPIHost(params.api_host)
      if (params.api_guid) client.setGUID(params.api_guid)
      state.sdk_initialized = true
    },
    setAPIKey(key) {
      client._validateNonEmptyString('key', key)
      state.api_key = key
    },
    getAPIKey: () => state.api_key,
    setGUID(guid) {
      client._validateNonEmptyString('guid', guid)
      state.api_guid = guid
    },
    getGUID: () => state.api_guid,
    setClientOrigin(origin) {
      state.client_origin = origin
    },
    getClientOrigin: () => state.client_origin,
    _validateNonEmptyString(field, value) {
      if (typeof value === 'string' && value) return
      throw new PellmoraSDKError(`${field} must be a non-empty string, got: ${value}`)
    },

    setAPIHost(name) {
      state.api_host = toKnownHost(name)
    },
    setAPIHostByOrigin(origin) {
      state.api_host = origin
    },
    getAPIHost: () => state.api_host,
    getAPIPath: host => `${host}/api/v1`,
    getWebsocketPath: () => getChatSocketUrl(state.api_host),
    _getQueryString: url => getQueryAndHash(url || (globalThis.location?.href ?? '')),
    _getHostByQueryString: (text, ignoreDefault) =>
      findHostByTestSwitch(text) ?? (ignoreDefault ? undefined : backendSettings.productionApiHost),
    _getUrl: path =>
      /https?:\/\//.test(path) ? path : `${client.getAPIPath(state.api_host)}/${path}`,
    _sanitizeUrl: removeTestSwitches,

    _performAjaxCall: sendRequest,
    _do: (dataType, type, path, data) =>
      client._performAjaxCall({
        type,
        url: client._getUrl(path),
        xhrFields: { withCredentials: dataType !== 'html' },
        dataType,
        data,
      }),
    _doJSON(method, path, data, bypass_key) {
      const fields = data ?? {}
      if (!bypass_key) {
        if (!state.sdk_initialized) {
          throw new PellmoraSDKError('SDK must be initialized before any use')
        }
        Object.assign(fields, {
          api_key: state.api_key,
          sdk_guid: state.api_guid,
          client_origin: state.client_origin,
        })
      }
      return client._do('json', method, path, fields) as Pending<ApiResult>
    },
    getJSON: (path, data, bypass_key) => send('GET', path, data, bypass_key),
    postJSON: (path, data, bypass_key) => send('POST', path, data, bypass_key),
    deleteJSON: (path, data, bypass_key) => send('DELETE', path, data, bypass_key),
    _getHTTP: (url, data) => client._do('html', 'GET', url, data) as Pending<string>,
    SkippableMethod:
      path =>
      (params = {}) =>
        createPagedCall(params, () => client.getJSON(path, params)),
  }
  const send = <Data>(...request: Parameters<Client['_doJSON']>) =>
    client._doJSON(...request) as Pending<ApiResult<Data>>

  const client = Object.assign(record, members)
  client.setAPIHost(client._getQueryString())
  if (defaultApiKey) client.init({ api_key: defaultApiKey })
  return client
}
