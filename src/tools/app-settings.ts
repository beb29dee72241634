/** Settings that differ between builds of the phone app. Only the app's own script contains them. */
export interface AppSettings {
  /** The app's store, or the first of several. */
  storeId: string
  storeName: string
  logo: string
  /** The app's own number in Apple's app store, where shoppers rate the app. */
  appleId: string
  version: string
  /**
   * The analytics account of the company that runs the platform, which counts the visits to all stores' apps.
   * Stores have accounts of their own.
   */
  googleTrackerId?: string
  /** Whether shoppers can pay with Apple Pay, and the merchant id that receives the payment. */
  applePay: { allowed: boolean; merchantId: string }
}

/**
 * A build replaces this name by its own settings: the values below, some of them changed. Without a build, as
 * in unit tests, this is undefined.
 */
declare const __PELLMORA_APP_SETTINGS__: AppSettings | undefined

/** The default settings, with which each build begins. */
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
