/** The backend's URLs. */
export interface BackendSettings {
  /** The backend's hosts: scheme, host name and optional port, without a "/" at the end. */
  productionApiHost: string
  stagingApiHost: string
  localApiHost: string
  /** The URLs of the chat's web sockets, one for each backend host. */
  productionSocket: string
  stagingSocket: string
  localSocket: string
}

/** The build script replaces this name by the settings of the build. In unit tests it isn't defined. */
declare const __PELLMORA_BACKEND_SETTINGS__: BackendSettings | undefined

/** Settings for development. A build also uses them, except those that its settings file changes. */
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
