/** What differs between builds of the phone app, beside `Settings`. Only the app's page carries it. */
export interface AppSettings {
  /** The store that the app is about, or the first one of several. */
  storeId: string
  storeName: string
  logo: string
  /** The app's number in Apple's app store, where shoppers rate it. */
  appleId: string
  version: string
  /** Where the platform counts the visits to all of its apps, beside each store's own services. */
  googleTrackerId?: string
  /** Whether cards of phones may pay, and as whom the store takes them. */
  applePay: { allowed: boolean; merchantId: string }
}

/** A build puts its own values here, laid over those below. */
declare const __PELLMORA_APP__: AppSettings | undefined

const BUILT_IN: AppSettings = {
  storeId: '5f1e7a3c9b2d4e6f8a0c1b01',
  storeName: 'Pellmora',
  logo: '/images/logo.png',
  appleId: '',
  version: '0.0.181-7f27d18b0',
  applePay: { allowed: false, merchantId: '' },
}

export const appSettings = typeof __PELLMORA_APP__ === 'undefined' ? BUILT_IN : __PELLMORA_APP__
