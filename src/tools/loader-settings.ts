/**
 * The part of the `Settings` that our scripts on merchants' pages need. To stay small, these scripts import
 * only this part.
 */
export interface LoaderSettings {
  /** Where `dist/` is served. */
  productionWidgetHost: string
  stagingWidgetHost: string
  localWidgetHost: string
  /** The key at the backend for pages that have none of their own. */
  defaultApiKey: string
  /**
   * Other hosts from which scripts may load, beside the widget host: our frames can add such scripts to the
   * merchant's page, and a store's settings can add them to the phone app.
   */
  scriptHosts: readonly string[]
  /** The scripts of the analytics services. */
  googleTagScript: string
  pixelScript: string
  /** The address of a map page, to which a place's address is appended. */
  mapSearch: string
  /** What a map shows first, and where the test switch "pellmora-office" places the shopper. */
  defaultLocation: { lat: number; lng: number }
}

/**
 * A build replaces this name by its own settings: the values below, some of them changed. Without a build, as
 * in unit tests, this is undefined.
 */
declare const __PELLMORA_LOADER_SETTINGS__: LoaderSettings | undefined

/** The default settings, with which each build begins. */
const DEFAULT_SETTINGS: LoaderSettings = {
  productionWidgetHost: 'https://widgets.pellmora.example',
  stagingWidgetHost: 'https://widgets-staging.pellmora.example',
  localWidgetHost: 'http://127.0.0.1:3002',
  defaultApiKey: 'pellmora-development',
  scriptHosts: [],
  googleTagScript: 'http://127.0.0.1:3000/analytics-tag.js',
  pixelScript: 'http://127.0.0.1:3000/analytics-pixel.js',
  mapSearch: 'https://www.google.com/maps/search/?api=1&query=',
  defaultLocation: { lat: 40.7484, lng: -73.9857 },
}

export const loaderSettings =
  typeof __PELLMORA_LOADER_SETTINGS__ === 'undefined'
    ? DEFAULT_SETTINGS
    : __PELLMORA_LOADER_SETTINGS__
