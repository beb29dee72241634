import type { MessageAction } from '../client/records/merchant'
import { redrawAfterAnswer, withRedraw } from './with-redraw'

/**
 * What the phone app's native shell can do for it. Any plug-in may be missing: on some phones, in
 * old shells, and in a browser, where there is no shell at all.
 */
export interface NativeShell {
  device?: DeviceInfo
  /** Outlives the web view's own storage. */
  preferences?: {
    store(key: string, value: unknown): Promise<unknown>
    fetch(key: string): Promise<unknown>
    remove(key: string): Promise<unknown>
  }
  /** The cookies that go to a host, which scripts cannot see. */
  cookies?: {
    read(host: string): Promise<Record<string, string>>
    set(host: string, name: string, value: string): Promise<void>
    /** Those of all hosts. */
    clear(): Promise<void>
  }
  dialogs?: {
    alert(message: string, title: string, button: string): Promise<void>
    /** Answers the button's place, counted from 1; 0 when the dialog was dismissed. */
    confirm(message: string, title: string, buttons: string[]): Promise<number>
  }
  push?: {
    hasPermission(): Promise<boolean>
    /** Asks the phone's push service for a token, and the shopper for leave if need be. */
    register(options: PushOptions, onPush: (push: PushPayload) => void): Promise<PushRegistration>
  }
  barcodeScanner?: {
    scan(options: BarcodeOptions): Promise<{ text: string; cancelled: boolean }>
  }
  cardScanner?: {
    /** Undefined when the shopper gave up. */
    scan(options: CardScanOptions): Promise<CardScanResult | undefined>
  }
  sharing?: {
    /** Answers whether it was sent. */
    sms(message: string): Promise<boolean>
    email(message: string, subject: string): Promise<void>
    sheet(message: string): Promise<void>
  }
  inAppBrowser?: {
    /** Options as in "location=yes,hidden=yes"; the target "_system" is the phone's own browser. */
    open(address: string, target: string, options: string): { close(): void }
  }
  storeReview?: {
    /** The package's name on Android, else the number in the app store. */
    open(appId: string): void
  }
  navigation?: {
    navigate(
      destination: string,
      names: { destinationName: string; startName: string },
    ): Promise<void>
  }
  /** The document hears "online" and "offline" from the shell when this changes. */
  network?: { readonly type: string }
  backButton?: {
    /** One listener; the shell itself does nothing on a press. */
    onPress(listener: () => void): void
    exitApp(): void
  }
  keyboard?: {
    /** Whether the shell leaves scrolling to a focused field to the page. */
    disableScroll(disable: boolean): void
    hideAccessoryBar(hide: boolean): void
    /** In pixels, just before the keyboard comes; 0 when it goes. A later listener replaces one. */
    onHeight(listener: (height: number) => void): void
  }
  statusBar?: {
    overlayWebView(overlay: boolean): void
    /** What its signs are drawn in. */
    setText(text: 'dark' | 'light'): void
    setColor(color: string): void
  }
  splashScreen?: { hide(): void }
  applePay?: {
    /** With the shopper's client token of the payment processor. */
    initialise(clientToken: string): Promise<void>
    /** Answers a nonce. */
    request(payment: ApplePayRequest): Promise<string>
  }
  google?: {
    signInSilently(options: GoogleOptions): Promise<unknown>
    signIn(options: GoogleOptions): Promise<{ accessToken?: string; serverAuthCode?: string }>
    disconnect(): Promise<unknown>
  }
  facebook?: {
    /** Without an authorisation when the shopper gave up. */
    signIn(permissions: string[]): Promise<{ authResponse?: { accessToken: string } }>
  }
  apple?: {
    /** The scopes are 0 for the name and 1 for the e-mail. The backend understands the answer. */
    signIn(requestedScopes: number[]): Promise<object>
  }
}

export interface DeviceInfo {
  isVirtual?: boolean
  model?: string
  serial?: string
  manufacturer?: string
  /** "iOS" or "Android". */
  platform?: string
  uuid?: string
  version?: string
}

interface PushOptions {
  android: { icon: string }
  ios: { alert: 'true'; badge: 'true'; sound: 'true'; categories: Record<string, PushCategory> }
}

/** The shell calls a button's callback by its name in the page: "push.openProduct". */
interface PushCategory {
  yes: { callback: string; title: string; foreground: boolean; destructive: boolean }
}

export interface PushPayload {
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
  /** Not every phone can. */
  setBadge?(count: number): Promise<void>
  unregister(): Promise<unknown>
}

interface BarcodeOptions {
  preferFrontCamera: boolean
  showFlipCameraButton: boolean
  prompt: string
  /** As in "UPC_A,EAN_13". */
  formats: string
}

interface CardScanOptions {
  requireExpiry: boolean
  requireCVV: boolean
  requirePostalCode: boolean
  requireCardholderName: boolean
  suppressManualEntry: boolean
  suppressConfirmation: boolean
  hideLogo: boolean
  keepApplicationTheme: boolean
}

export interface CardScanResult {
  number: string
  /** Of its expiry. */
  month: string
  year: string
  cvv: string
  zipcode: string
  name: string
}

interface ApplePayRequest {
  itemName: string
  paymentReceiver: string
  /** As in "42.10". */
  amount: string
  countryCode: 'US'
  currency: 'USD'
  merchantIdentifier: string
}

interface GoogleOptions {
  scopes: string
  webClientId: string
  offline: boolean
}

declare global {
  interface Window {
    nativeShell?: NativeShell
  }
}

/** A plug-in of the shell, if there is one. What its answers and events change is drawn. */
export function shellPlugin<Name extends keyof NativeShell>(name: Name): NativeShell[Name] {
  const found = window.nativeShell?.[name]
  if (!found) return undefined
  return new Proxy<typeof found>(found, { get: memberOf })
}

function memberOf(found: object, name: string | symbol) {
  const member = Reflect.get(found, name)
  if (typeof member !== 'function') return member
  return (...given: unknown[]) => {
    const heardOnes = given.map(one =>
      typeof one === 'function' ? withRedraw(one as () => void) : one,
    )
    return redrawAfterAnswer(member.apply(found, heardOnes))
  }
}
