import type { MessageAction } from '../client/records/merchant'
import { redrawAfterAnswer, withRedraw } from './with-redraw'

/**
 * The plug-ins of the phone app's native shell. Any of them can be missing: on some phones, in old versions
 * of the shell, and in a browser, where the app has no shell.
 */
export interface NativeShell {
  device?: DeviceInfo
  /** Storage for any values. It stays when the phone deletes the storage of the app's web pages. */
  preferences?: {
    store(key: string, value: unknown): Promise<unknown>
    fetch(key: string): Promise<unknown>
    remove(key: string): Promise<unknown>
  }
  /** The cookies of a host, also those that scripts can't read. */
  cookies?: {
    read(host: string): Promise<Record<string, string>>
    set(host: string, name: string, value: string): Promise<void>
    /** Deletes the cookies of all hosts. */
    clear(): Promise<void>
  }
  dialogs?: {
    alert(message: string, title: string, button: string): Promise<void>
    /** Resolves to the number of the tapped button, from 1, or to 0 if the dialog was dismissed. */
    confirm(message: string, title: string, buttons: string[]): Promise<number>
  }
  push?: {
    hasPermission(): Promise<boolean>
    /** Gets a token from the phone's push service. If necessary, it asks the shopper for permission. */
    register(options: PushOptions, onPush: (push: PushPayload) => void): Promise<PushRegistration>
  }
  barcodeScanner?: {
    scan(options: BarcodeOptions): Promise<{ text: string; cancelled: boolean }>
  }
  cardScanner?: {
    /** Resolves to undefined if the shopper has cancelled. */
    scan(options: CardScanOptions): Promise<CardScanResult | undefined>
  }
  sharing?: {
    /** Resolves to whether the shopper has sent the message. */
    sms(message: string): Promise<boolean>
    email(message: string, subject: string): Promise<void>
    /** Opens the phone's own list of apps with which the shopper can send the message. */
    sheet(message: string): Promise<void>
  }
  inAppBrowser?: {
    /** `options` are like "location=yes,hidden=yes". The target "_system" is the phone's own browser. */
    open(address: string, target: string, options: string): { close(): void }
  }
  /** Opens the app's page in the App Store or on Google Play, where shoppers can review the app. */
  storeReview?: {
    /** `appId` is the package's name on Android, and the app's number in the App Store on iOS. */
    open(appId: string): void
  }
  /** Opens the phone's maps app with the way to an address. This isn't the navigation between our screens. */
  navigation?: {
    /** The maps app shows these `names` for the destination and for the shopper's position. */
    navigate(
      destination: string,
      names: { destinationName: string; startName: string },
    ): Promise<void>
  }
  /**
   * The `type` of the phone's connection is "none" while the phone is offline. The document gets an "offline"
   * event when that begins.
   */
  network?: { readonly type: string }
  backButton?: {
    /** Sets what the phone's back button does. Without a listener, the button does nothing. */
    onPress(listener: () => void): void
    exitApp(): void
  }
  keyboard?: {
    /** With true, the phone doesn't scroll to a focused field. Our page then does that alone. */
    disableScroll(disable: boolean): void
    /** Hides or shows the bar with "Done" above the keyboard of an iPhone. */
    hideAccessoryBar(hide: boolean): void
    /**
     * Calls back with the keyboard's height in pixels just before it opens, and with 0 when it closes. A
     * new listener replaces the old one.
     */
    onHeight(listener: (height: number) => void): void
  }
  statusBar?: {
    /** With true, the phone's status bar lies over our page. Otherwise the page begins below the bar. */
    overlayWebView(overlay: boolean): void
    /** Sets no text, but the colour of the time and the icons in the bar. */
    setText(color: 'dark' | 'light'): void
    /** Sets the status bar's background. */
    setColor(color: string): void
  }
  splashScreen?: { hide(): void }
  applePay?: {
    /** `clientToken` is the shopper's token at the payment processor. */
    initialise(clientToken: string): Promise<void>
    /** Resolves to a nonce, a one-time code with which the backend can charge this payment. */
    request(payment: ApplePayRequest): Promise<string>
  }
  google?: {
    /** Signs in with the last account, without asking the shopper. Fails if there is none. */
    signInSilently(options: GoogleOptions): Promise<unknown>
    signIn(options: GoogleOptions): Promise<{ accessToken?: string; serverAuthCode?: string }>
    /** Forgets the last account, so that the next sign-in lets the shopper choose one. */
    disconnect(): Promise<unknown>
  }
  facebook?: {
    /** The answer has no `authResponse` if the shopper has cancelled. */
    signIn(permissions: string[]): Promise<{ authResponse?: { accessToken: string } }>
  }
  apple?: {
    /** Scope 0 asks for the shopper's name, 1 for the e-mail address. The backend reads the answer. */
    signIn(requestedScopes: number[]): Promise<object>
  }
}

export interface DeviceInfo {
  /** Whether this is a simulated phone on a computer. */
  isVirtual?: boolean
  model?: string
  serial?: string
  manufacturer?: string
  /** "iOS" or "Android". */
  platform?: string
  uuid?: string
  /** The version of the phone's system, like "17.2". */
  version?: string
}

interface PushOptions {
  android: { icon: string }
  /** Each push message names its category. An iPhone shows that category's button below the message. */
  ios: { alert: 'true'; badge: 'true'; sound: 'true'; categories: Record<string, PushCategory> }
}

interface PushCategory {
  /**
   * The message's only button. The shell calls it `yes`, whatever its title says. `callback` names a global
   * function, like "push.openProduct".
   */
  yes: { callback: string; title: string; foreground: boolean; destructive: boolean }
}

export interface PushPayload {
  /** The backend's id of the message, if it has sent one. */
  id?: string
  title?: string
  message?: string
  additionalData?: {
    actions?: MessageAction[]
    disclaimer?: string
    picture?: string
  }
}

export interface PushRegistration {
  registrationId: string
  /** Sets the number on the app's icon. Missing on phones that can't show one. */
  setBadge?(count: number): Promise<void>
  unregister(): Promise<unknown>
}

interface BarcodeOptions {
  preferFrontCamera: boolean
  showFlipCameraButton: boolean
  prompt: string
  /** The kinds of barcodes, like "UPC_A,EAN_13". */
  formats: string
}

interface CardScanOptions {
  requireExpiry: boolean
  requireCVV: boolean
  requirePostalCode: boolean
  requireCardholderName: boolean
  /** Whether the scanner has no button for typing the card instead. */
  suppressManualEntry: boolean
  /** Whether the scanner closes without showing what it has read. */
  suppressConfirmation: boolean
  /** Whether the scanner doesn't show the logo of its maker. */
  hideLogo: boolean
  /** Whether the scanner has the app's colours, on Android. */
  keepApplicationTheme: boolean
}

export interface CardScanResult {
  number: string
  /** The month in which the card expires. */
  month: string
  year: string
  cvv: string
  zipcode: string
  name: string
}

interface ApplePayRequest {
  itemName: string
  paymentReceiver: string
  /** In dollars, like "42.10". */
  amount: string
  countryCode: 'US'
  currency: 'USD'
  /** The app's id for payments at Apple, and not the id of a store. */
  merchantIdentifier: string
}

interface GoogleOptions {
  scopes: string
  webClientId: string
  /** Whether to answer with a `serverAuthCode`, with which the backend can ask Google for the account. */
  offline: boolean
}

declare global {
  interface Window {
    nativeShell?: NativeShell
  }
}

/**
 * Returns a plug-in of the native shell, if the shell has it. The page is drawn again after each answer and
 * event of the plug-in.
 */
export function shellPlugin<Name extends keyof NativeShell>(name: Name): NativeShell[Name] {
  const found = window.nativeShell?.[name]
  if (!found) return undefined
  return new Proxy<typeof found>(found, { get: memberWithRedraw })
}

function memberWithRedraw(found: object, name: string | symbol) {
  const member = Reflect.get(found, name)
  if (typeof member !== 'function') return member
  return (...given: unknown[]) => {
    const args = given.map(value =>
      typeof value === 'function' ? withRedraw(value as () => void) : value,
    )
    return redrawAfterAnswer(member.apply(found, args))
  }
}
