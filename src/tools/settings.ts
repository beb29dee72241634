import { type BasicSettings, basicSettings } from './basic-settings'

/** Settings that differ between builds. The backend's URLs are in `BackendSettings`. */
export interface Settings extends BasicSettings {
  /** Most of the chat server's events about the connection begin with this word, like "pellmora.ping". */
  socketEvents: string
  /** The fraud-screening service's script for the checkout. Its URL contains our account's code. */
  fraudScreeningScript?: string
  /** The maps service's script, and our key there. */
  mapsScript: string
  mapsKey: string
  /** The beginning of the URL of a map's picture. The parameters of the picture are appended. */
  staticMaps: string
  /**
   * Two scripts of the payment processor: one connects a page with the processor, the other draws the fields
   * for a card. Both must have the same version.
   */
  cardClientScript: string
  cardFieldsScript: string
  /** The scripts of the social networks with which shoppers can sign in, and our ids there. */
  googleSignInScript: string
  googleClientId: string
  facebookScript: string
  facebookAppId: string
  /**
   * The phone app's id in the app stores. When a shopper signs in with Google, for example, the backend finds
   * our account at Google by this id.
   */
  bundleId: string
  /** The company that runs this platform, not a wine maker. Stores without policies show this company's. */
  maker: {
    name: string
    website: string
    email: string
    phone: string
    termsAndConditions: string
    privacyPolicy: string
    returnAndRefundPolicy: string
  }
  /** A sample of the file with which a company orders gifts: a list of the people who get one. */
  sampleFileUrl: string
  /** The beginnings of URLs that share a link on a social network. The link is appended. */
  facebookShare: string
  twitterShare: string
}

/**
 * The settings of this build, which the build script writes in place of this name. In unit tests there is no
 * build, and this is undefined.
 */
declare const __PELLMORA_SETTINGS__: AdditionalSettings | undefined

type AdditionalSettings = Omit<Settings, keyof BasicSettings>

/** Settings for development. A build also uses them, except those that its settings file changes. */
const DEFAULT_SETTINGS: AdditionalSettings = {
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
  ...basicSettings,
  ...(typeof __PELLMORA_SETTINGS__ === 'undefined' ? DEFAULT_SETTINGS : __PELLMORA_SETTINGS__),
}
