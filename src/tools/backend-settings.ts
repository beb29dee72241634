/** The backend's addresses, which differ between builds. */
export interface BackendSettings {
  /** The backend's hosts: scheme, host name and optional port, without a "/" at the end. */
  productionApiHost: string
  stagingApiHost: string
  localApiHost: string
  /** The address of the chat's web socket, for each backend host. */
  productionSocket: string
  stagingSocket: string
  localSocket: string
}

/**
 * A build replaces this name by its own settings: the values below, some of them changed. Without a build, as
 * in unit tests, this is undefined.
 */
declare const __PELLMORA_BACKEND_SETTINGS__: BackendSettings | undefined

/** The default settings, with which each build begins. */
const DEFAULT_SETTINGS: BackendSettings = {
  productionApiHost: 'https://api.pellmora.example',
  stagingApiHost: 'https://api-staging.pellmora.example',
  localApiHost: 'http://127.0.0.1:3001',
  productionSocket: 'wss://api.pellmora.example:8443/websocket',
  stagingSocket: 'wss://api-staging.pellmora.example:8443/websocket',
  localSocket: 'ws://127.0.0.1:3001/websocket',
}

export const backendSettings =
  typeof __PELLMORA_BACKEND_SETTINGS__ === 'undefined'
    ? DEFAULT_SETTINGS
    : __PELLMORA_BACKEND_SETTINGS__
