import { type LoaderSettings, loaderSettings } from './loader-settings'

/** Settings that differ between builds. The backend's addresses are in `BackendSettings`. */
export interface Settings extends LoaderSettings {
  /** The prefix of the names of the chat server's own events, like "pellmora.ping". */
  socketEvents: string
  /** The fraud-screening service's script for the checkout. Its address contains our account's code. */
  fraudScreeningScript?: string
  /** The maps service's script, and our key there. */
  mapsScript: string
  mapsKey: string
  /** The address of the maps service's pictures, to which the parameters of a picture are appended. */
  staticMaps: string
  /**
   * The payment processor's scripts: its client, which connects a page with the processor, and its fields for
   * a card. Both must have the same version.
   */
  cardClientScript: string
  cardFieldsScript: string
  /** The scripts of the social networks with which shoppers can sign in, and our ids there. */
  googleSignInScript: string
  googleClientId: string
  facebookScript: string
  facebookAppId: string
  /** The phone app's id in the app stores. By this id the backend finds our accounts at these networks. */
  bundleId: string
  /** The company that runs the platform. Its policies are shown for stores that have none. */
  maker: {
    name: string
    website: string
    email: string
    phone: string
    termsAndConditions: string
    privacyPolicy: string
    returnAndRefundPolicy: string
  }
  /** An example of the file in which a company lists the people who get its gifts. */
  sampleFileUrl: string
  /** Pages that share a link on a social network. The link is appended to their address. */
  facebookShare: string
  twitterShare: string
}

/**
 * A build replaces this name by its own settings: the values below, some of them changed. Without a build, as
 * in unit tests, this is undefined.
 */
declare const __PELLMORA_SETTINGS__: SettingsWithoutLoader | undefined

type SettingsWithoutLoader = Omit<Settings, keyof LoaderSettings>

/** The default settings, with which each build begins. */
const DEFAULT_SETTINGS: SettingsWithoutLoader = {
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
  ...(typeof __PELLMORA_SETTINGS__ === 'undefined' ? DEFAULT_SETTINGS : __PELLMORA_SETTINGS__),
}
