/** Where the backend is and how this system signs on there, which differs between builds like `Settings`. */
export interface BackendSettings {
  /** Its hosts: scheme, host name and optional port, without a trailing "/". */
  productionApiHost: string
  stagingApiHost: string
  localApiHost: string
  /** Where the chat opens its socket, for each of the hosts. */
  productionSocket: string
  stagingSocket: string
  localSocket: string
  /** The key of pages that bring none of their own. */
  defaultApiKey: string
}

/** A build puts its own values here, laid over those below. */
declare const __PELLMORA_BACKEND__: BackendSettings | undefined

const BUILT_IN: BackendSettings = {
  productionApiHost: 'https://api.pellmora.example',
  stagingApiHost: 'https://api-staging.pellmora.example',
  localApiHost: 'http://127.0.0.1:3001',
  productionSocket: 'wss://api.pellmora.example:8443/websocket',
  stagingSocket: 'wss://api-staging.pellmora.example:8443/websocket',
  localSocket: 'ws://127.0.0.1:3001/websocket',
  defaultApiKey: 'pellmora-development',
}

export const backendSettings =
  typeof __PELLMORA_BACKEND__ === 'undefined' ? BUILT_IN : __PELLMORA_BACKEND__
