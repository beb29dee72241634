/** What merchants' own pages need of the `Settings`: scripts there import these alone, and weigh less. */
export interface LoaderSettings {
  /** Where `dist/` is served. */
  productionWidgetHost: string
  stagingWidgetHost: string
  localWidgetHost: string
  /**
   * From where, beside the widget host, a frame may have a script added to a merchant's page, and a
   * configuration to the phone app's.
   */
  scriptHosts: readonly string[]
  /** The scripts of the analytics services. */
  googleTagScript: string
  pixelScript: string
  /** A page that shows what is written at its end on a map. */
  mapSearch: string
  /** Where a map starts, and the office that a test switch puts the shopper in. */
  defaultLocation: { lat: number; lng: number }
}

/** A build puts its own values here, laid over those below. */
declare const __PELLMORA_LOADER__: LoaderSettings | undefined

const BUILT_IN: LoaderSettings = {
  productionWidgetHost: 'https://widgets.pellmora.example',
  stagingWidgetHost: 'https://widgets-staging.pellmora.example',
  localWidgetHost: 'http://127.0.0.1:3002',
  scriptHosts: [],
  googleTagScript: 'http://127.0.0.1:3000/analytics-tag.js',
  pixelScript: 'http://127.0.0.1:3000/analytics-pixel.js',
  mapSearch: 'https://www.google.com/maps/search/?api=1&query=',
  defaultLocation: { lat: 40.7484, lng: -73.9857 },
}

export const loaderSettings =
  typeof __PELLMORA_LOADER__ === 'undefined' ? BUILT_IN : __PELLMORA_LOADER__
