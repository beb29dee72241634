import { type LoaderSettings, loaderSettings } from './loader-settings'

/** What differs between builds, beside the way to the backend. */
export interface Settings extends LoaderSettings {
  /** How the own events of the chat's socket begin, as in "pellmora.ping": both ends have to agree. */
  socketEvents: string
  /** The fraud-screening service's script for checkouts, with our account's code in it. */
  fraudScreeningScript?: string
  /** The maps service: its script, its pictures (an address that ends with "?"), and our key there. */
  mapsScript: string
  staticMaps: string
  mapsKey: string
  /** The payment processor's client, and its card fields, which must be of the same version. */
  cardClientScript: string
  cardFieldsScript: string
  /** The scripts of the networks that shoppers sign in with, and how they know this system. */
  googleSignInScript: string
  googleClientId: string
  facebookScript: string
  facebookAppId: string
  /** The phone app's name in the app stores. By it the backend knows our account at each network. */
  bundleId: string
  /** Who runs the platform. Its policies stand where a store has none of its own. */
  maker: {
    name: string
    website: string
    email: string
    phone: string
    termsAndConditions: string
    privacyPolicy: string
    returnAndRefundPolicy: string
  }
  /** An example of the list with which a company names those who get its gifts. */
  sampleFileUrl: string
  /** Pages of the social networks that share a link; it is put at their end. */
  facebookShare: string
  twitterShare: string
}

/** A build puts its own values here, laid over those below. */
declare const __PELLMORA_SETTINGS__: OwnSettings | undefined

type OwnSettings = Omit<Settings, keyof LoaderSettings>

const BUILT_IN: OwnSettings = {
  socketEvents: 'pellmora',
  mapsScript: 'http://127.0.0.1:3000/maps.js',
  staticMaps: 'http://127.0.0.1:3001/pictures/map/street.svg?',
  mapsKey: 'pellmora-development',
  cardClientScript: 'http://127.0.0.1:3000/card-client.js',
  cardFieldsScript: 'http://127.0.0.1:3000/card-fields.js',
  googleSignInScript: 'http://127.0.0.1:3000/google-sign-in.js?onload=loadGoogleJSSDK',
  googleClientId: 'pellmora-development',
  facebookScript: 'http://127.0.0.1:3000/facebook-sign-in.js',
  facebookAppId: 'pellmora-development',
  bundleId: 'example.pellmora.shopper',
  maker: {
    name: 'Pellmora',
    website: 'https://pellmora.example',
    email: 'support@pellmora.example',
    phone: '800-555-0199',
    termsAndConditions: 'https://pellmora.example/customers/terms',
    privacyPolicy: 'https://pellmora.example/customers/privacy',
    returnAndRefundPolicy: 'https://pellmora.example/customers/refunds',
  },
  sampleFileUrl: 'http://127.0.0.1:3000/recipients.csv',
  facebookShare: 'https://www.facebook.com/sharer/sharer.php?u=',
  twitterShare: 'https://twitter.com/share?url=',
}

export const settings: Settings = {
  ...loaderSettings,
  ...(typeof __PELLMORA_SETTINGS__ === 'undefined' ? BUILT_IN : __PELLMORA_SETTINGS__),
}
