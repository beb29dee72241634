/**
 * The settings that all our scripts need, even the small ones that merchants add to their pages. To stay
 * small, those scripts import no other settings.
 */
export interface BasicSettings {
  /** Where `dist/` is served. */
  productionWidgetHost: string
  stagingWidgetHost: string
  localWidgetHost: string
  /** The key at the backend for pages that have none of their own. */
  defaultApiKey: string
  /** Besides the widget host, the hosts from which our code may load scripts, also into merchants' pages. */
  scriptHosts: readonly string[]
  /** The scripts of the analytics services. */
  googleTagScript: string
  pixelScript: string
  /** The beginning of the URL that searches an address on a map. Callers append the address. */
  mapSearch: string
  /**
   * Where a map begins if the shopper's position isn't known. With "?pellmora-office" in a page's URL,
   * developers can pretend to be there.
   */
  defaultLocation: { lat: number; lng: number }
}

/** The build script replaces this name by the settings of the build. In unit tests it isn't defined. */
declare const __PELLMORA_BASIC_SETTINGS__: BasicSettings | undefined

/** Settings for development. A build also uses them, except those that its settings file changes. */
const DEFAULT_SETTINGS: BasicSettings = {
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

export const basicSettings =
  typeof __PELLMORA_BASIC_SETTINGS__ === 'undefined'
    ? DEFAULT_SETTINGS
    : __PELLMORA_BASIC_SETTINGS__
