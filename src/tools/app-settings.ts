/** Settings that differ between builds of the phone app, because each app belongs to a store. */
export interface AppSettings {
  /** The app's store, or the first of several. */
  storeId: string
  storeName: string
  logo: string
  /** The app's number in Apple's app store, where shoppers rate the app. */
  appleId: string
  version: string
  /** Our company's own analytics account. The merchant's accounts are in the app's configuration. */
  googleTrackerId?: string
  /** Whether shoppers can pay with Apple Pay, and the merchant id that receives the payment. */
  applePay: { allowed: boolean; merchantId: string }
}

/** The build script replaces this name by the settings of the build. In unit tests it isn't defined. */
declare const __PELLMORA_APP_SETTINGS__: AppSettings | undefined

/** Settings for development. A build also uses them, except those that its settings file changes. */
const DEFAULT_SETTINGS: AppSettings = {
  storeId: '5f1e7a3c9b2d4e6f8a0c1b01',
  storeName: 'Pellmora',
  logo: '/images/logo.png',
  appleId: '',
  version: '0.0.181-7f27d18b0',
  applePay: { allowed: false, merchantId: '' },
}

export const appSettings =
  typeof __PELLMORA_APP_SETTINGS__ === 'undefined' ? DEFAULT_SETTINGS : __PELLMORA_APP_SETTINGS__
