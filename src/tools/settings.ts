/** What differs between builds: where the backend is and how this system signs on there. */
export interface Settings {
  /** Backend hosts: scheme, host name and optional port, without a trailing "/". */
  productionApiHost: string
  stagingApiHost: string
  localApiHost: string
  /** Where the chat opens its socket, for each of the hosts. */
  productionSocket: string
  stagingSocket: string
  localSocket: string
  /** The key of pages that bring none of their own. */
  defaultApiKey: string
  /** The scripts of the analytics services. */
  googleTagScript: string
  pixelScript: string
  /** Where a map starts, and the office that a test switch puts the shopper in. */
  defaultLocation: { lat: number; lng: number }
}

/** A build puts its own values here, any of them; what it leaves out keeps the value below. */
declare const __PELLMORA_SETTINGS__: Partial<Settings> | undefined

export const settings: Settings = {
  productionApiHost: 'https://api.pellmora.example',
  stagingApiHost: 'https://api-staging.pellmora.example',
  localApiHost: 'http://127.0.0.1:3001',
  productionSocket: 'wss://api.pellmora.example:8443/websocket',
  stagingSocket: 'wss://api-staging.pellmora.example:8443/websocket',
  localSocket: 'ws://127.0.0.1:3001/websocket',
  defaultApiKey: 'pellmora-development',
  googleTagScript: 'http://127.0.0.1:3000/analytics-tag.js',
  pixelScript: 'http://127.0.0.1:3000/analytics-pixel.js',
  defaultLocation: { lat: 40.7484, lng: -73.9857 },
  ...(typeof __PELLMORA_SETTINGS__ === 'undefined' ? {} : __PELLMORA_SETTINGS__),
}
