/*
 * Builds a native shell that works in a plain browser, with a remote control for events outside
 * the app and a log of plug-in calls. Phone screens become dialogs that wait for a button. The app
 * hands its listeners to the shell, which keeps them in local variables, and the remote control
 * calls them from there. What must outlive a reload, such as a tapped notification, goes through
 * local storage.
 */
import type { CardScanResult, NativeShell, PushPayload } from '../../src/outside/native-shell'
import { showDialog } from '../dialog'
import { nonceFor } from '../payments/cards'
import { openSignInDialog } from '../sign-in/sign-in-dialog'
import { simulatedFaults } from '../simulated-faults'
import { phoneStorage } from './phone-storage'

declare global {
  interface Window {
    /** The app's calls to plug-ins that a browser can't fully replace, such as "storeReview.open". */
    plugInCalls?: string[]
    /** Triggers what happens on a phone outside the app, such as a lost connection. */
    phone?: PhoneRemoteControl
  }
}

interface PhoneRemoteControl {
  sendPushToOpenApp(push: PushPayload): void
  /** Shows a notification outside the app. A tap opens the app, and restarts it if it was closed. */
  showNotification(push: PushPayload, isClosed?: boolean): Promise<void>
  setOnline(online: boolean): void
  pressBack(): void
  showKeyboard(height: number): void
}

/** The card that the phone scans, and with which it pays. */
const SHOPPERS_CARD: CardScanResult = {
  number: '4242424242424242',
  month: '3',
  year: '2041',
  cvv: '123',
  zipcode: '02903',
  name: 'June Marlowe',
}

/**
 * Simulates a phone with all plug-ins that the app can use. The phone's own screens, such as the card
 * scanner, are dialogs over the page.
 */
export function createSimulatedPhone(platform: string): {
  nativeShell: NativeShell
  phone: PhoneRemoteControl
  plugInCalls: string[]
} {
  const plugInCalls: string[] = []
  // Makes a function that logs its name and its arguments as JSON: setBadge(3) adds "push.setBadge
  // 3". Strings keep their quotes.
  const recordCall =
    (name: string) =>
    (...args: unknown[]) =>
      void plugInCalls.push([name, ...args.map(argument => JSON.stringify(argument))].join(' '))
  const preferences = phoneStorage('preferences')
  // Kept apart from the preferences, so that the app can't meet this entry among its own.
  const tappedNotification = phoneStorage('tapped notification')
  // These do nothing until the app registers its listeners, so the remote control can be used
  // earlier without an error.
  let onPush = (_push: PushPayload) => {}
  let onBack = () => {}
  let onKeyboard = (_height: number) => {}
  // The shell holds this same object. setOnline must change its type in place, because a new
  // object would not reach the app.
  const network = { type: 'wifi' }

  const shell: Required<NativeShell> = {
    device: {
      platform,
      model: platform === 'iOS' ? 'iPhone15,2' : 'Pixel 8',
      manufacturer: platform === 'iOS' ? 'Apple' : 'Google',
      version: '17',
      uuid: 'b3a1f0c2-stand-in',
      isVirtual: true,
    },
    preferences: {
      // Values are stored as text, so the number 5 comes back as "5".
      store: async (key, value) => preferences.set(key, String(value)),
      fetch: async key => preferences.get(key),
      // Setting a key without a value deletes it.
      remove: async key => preferences.set(key),
    },
    cookies: browserCookies(),
    dialogs: {
      async alert(text, title, button) {
        await showDialog({ title, text, buttons: [button] })
      },
      async confirm(text, title, buttons) {
        const { buttonNumber } = await showDialog({ title, text, buttons })
        return buttonNumber
      },
    },
    push: {
      // Only iOS has to ask. The consent lies among the app's preferences under "push", so
      // removing that key makes the phone ask again.
      hasPermission: async () => platform !== 'iOS' || preferences.get('push') === 'granted',
      async register(_options, listener) {
        if (!(await this.hasPermission())) {
          const title = 'Would like to send you notifications'
          const { buttonNumber } = await showDialog({ title, buttons: ['Don’t allow', 'Allow'] })
          // Buttons are numbered from 1, here and in the other dialogs, so 2 is "Allow".
          if (buttonNumber !== 2) throw new Error('The shopper does not allow notifications.')
          preferences.set('push', 'granted')
        }
        // The listener must be in place before a tapped notification is opened below, since that
        // may call it.
        onPush = listener
        const startedBy = tappedNotification.get('push')
        // Clears the note before use, so that the next start doesn't open the same notification
        // again.
        tappedNotification.set('push')
        // The delay lets register return first, so the app has its registration before the
        // notification arrives.
        if (startedBy) setTimeout(() => openNotification(JSON.parse(startedBy)))
        return {
          registrationId: 'push-token-of-a-stand-in',
          setBadge: async count => recordCall('push.setBadge')(count),
          async unregister() {
            onPush = () => {}
          },
        }
      },
    },
    barcodeScanner: {
      async scan({ prompt }) {
        const fields = { Barcode: '4006381333931' }
        const answer = await showDialog({ title: prompt, fields, buttons: ['Cancel', 'Scan'] })
        // The text is filled in even after "Cancel", so callers must look at `cancelled`.
        return { text: answer.fields.Barcode ?? '', cancelled: answer.buttonNumber !== 2 }
      },
    },
    cardScanner: {
      async scan() {
        // A copy, so that SHOPPERS_CARD stays intact for applePay whatever happens to the dialog's
        // fields.
        const fields = { ...SHOPPERS_CARD }
        const answer = await showDialog({ title: 'Your card', fields, buttons: ['Cancel', 'Scan'] })
        return answer.buttonNumber === 2 ? (answer.fields as unknown as CardScanResult) : undefined
      },
    },
    sharing: {
      async sms(text) {
        const { buttonNumber } = await showDialog({
          title: 'SMS',
          text,
          buttons: ['Cancel', 'Send'],
        })
        return buttonNumber === 2
      },
      async email(text, title) {
        await showDialog({ title, text, buttons: ['Cancel', 'Send'] })
      },
      async sheet(text) {
        await showDialog({ title: 'Share', text, buttons: ['Cancel', 'Share'] })
      },
    },
    inAppBrowser: {
      open(address, target, options) {
        recordCall('inAppBrowser.open')(address, target, options)
        // There is no window if the app asks for a hidden one or the browser blocks it, and
        // close() then does nothing.
        const opened = options.includes('hidden=yes') ? null : openWindow(address, '_blank')
        return { close: () => opened?.close() }
      },
    },
    storeReview: { open: recordCall('storeReview.open') },
    navigation: { navigate: async (...given) => recordCall('navigation.navigate')(...given) },
    network,
    backButton: {
      onPress(listener) {
        onBack = listener
      },
      exitApp: recordCall('backButton.exitApp'),
    },
    keyboard: {
      disableScroll: recordCall('keyboard.disableScroll'),
      hideAccessoryBar: recordCall('keyboard.hideAccessoryBar'),
      onHeight(listener) {
        onKeyboard = listener
      },
    },
    statusBar: {
      overlayWebView: recordCall('statusBar.overlayWebView'),
      setText: recordCall('statusBar.setText'),
      setColor: recordCall('statusBar.setColor'),
    },
    splashScreen: { hide: recordCall('splashScreen.hide') },
    applePay: {
      async initialise(clientToken) {
        if (!clientToken) throw new Error('There is no client token.')
      },
      async request({ itemName, amount, paymentReceiver }) {
        const title = `Pay ${paymentReceiver}`
        const text = `${itemName}: $${amount}`
        const { buttonNumber } = await showDialog({ title, text, buttons: ['Cancel', 'Pay'] })
        if (buttonNumber !== 2) throw new Error('Payment was cancelled.')
        const { number, cvv, zipcode } = SHOPPERS_CARD
        // The date matches SHOPPERS_CARD, and the nonce begins with "visa-4242-03-2041-".
        return nonceFor({ number, cvv, postalCode: zipcode, expirationDate: '03/41' })
      },
    },
    google: {
      // Rejects at once, so the app has to go through signIn.
      signInSilently: async () => Promise.reject(new Error('Nobody has signed in before.')),
      async signIn() {
        const token = await openSignInDialog('Google')
        // Throws a plain string and not an Error, so a handler finds no `message` on it.
        if (!token) throw 'The user canceled the sign-in flow.'
        // The token's field depends on the platform: `accessToken` on iOS, `serverAuthCode`
        // elsewhere.
        return platform === 'iOS' ? { accessToken: token } : { serverAuthCode: token }
      },
      disconnect: async () => {},
    },
    facebook: {
      async signIn() {
        const accessToken = await openSignInDialog('Facebook')
        // Without a token this returns an empty object, whereas Google and Apple throw.
        return accessToken ? { authResponse: { accessToken } } : {}
      },
    },
    apple: {
      async signIn() {
        const identityToken = await openSignInDialog('Apple')
        if (!identityToken) throw new Error('1001: canceled')
        return { identityToken }
      },
    },
  }

  /** The notification's button can name a function of the page, such as "push.openProducts". */
  const openNotification = (push: PushPayload) => {
    const [objectName, functionName = ''] =
      push.additionalData?.actions?.[0]?.callback?.split('.') ?? []
    // "push.openProducts" calls window.push.openProducts with the notification, but without
    // `this`. The object must exist by then, or Reflect.get throws. Without a named callback, the
    // app's listener gets the notification.
    if (objectName) Reflect.get(Reflect.get(window, objectName), functionName)(push)
    else onPush(push)
  }

  const phone: PhoneRemoteControl = {
    sendPushToOpenApp: push => onPush(push),
    async showNotification(push, isClosed) {
      const { title = '', message: text, additionalData } = push
      const buttons = ['Later', additionalData?.actions?.[0]?.title ?? 'Open']
      const { buttonNumber } = await showDialog({ title, text, buttons })
      if (buttonNumber !== 2) return
      // An open app handles the tap at once. For a closed one, the notification is stored before
      // the reload, and the restarted app receives it when it registers for pushes.
      if (!isClosed) return openNotification(push)
      tappedNotification.set('push', JSON.stringify(push))
      location.reload()
    },
    setOnline(online) {
      // Changed before the event, so that a listener reading the type sees the new one.
      network.type = online ? 'wifi' : 'none'
      document.dispatchEvent(new Event(online ? 'online' : 'offline'))
    },
    // The arrow function looks up onBack at each press. Passing onBack itself would keep the empty
    // function from the start.
    pressBack: () => onBack(),
    showKeyboard: height => onKeyboard(height),
  }
  return { nativeShell: withoutDisabledPlugIn(shell), phone, plugInCalls }
}

/** The backend reads and changes the cookies for us, because scripts can't read `HttpOnly` cookies. */
function browserCookies(): Required<NativeShell>['cookies'] {
  // Hosts that were read or changed since the page loaded. clear() reaches no others.
  const hosts = new Set<string>()
  const sendRequest = async (host: string, change?: Record<string, string>) => {
    hosts.add(host)
    // Without a change this is a GET. An empty object still counts as a change, so clear() sends a
    // POST with an empty body.
    const body = change && new URLSearchParams(change)
    const options = { method: change ? 'POST' : 'GET', body, credentials: 'include' } as const
    return (await fetch(`${host}/phone-cookies`, options)).json()
  }
  return {
    read: host => sendRequest(host),
    set: (host, name, value) => sendRequest(host, { name, value }),
    async clear() {
      // sendRequest adds the host again, which leaves the set as it is, so the loop ends.
      for (const host of hosts) await sendRequest(host, {})
    },
  }
}

/** The browser's own `window.open`, which the app later replaces. */
const openWindow = window.open.bind(window)

/**
 * Hides the plug-in that the "missingPlugIn" fault names. The fault is looked up at each access,
 * so it can be switched after the phone was created, but a plug-in that the app already holds
 * keeps working.
 */
function withoutDisabledPlugIn(shell: Required<NativeShell>): NativeShell {
  return new Proxy(shell, {
    get: (plugIns, name) =>
      simulatedFaults.get('missingPlugIn') === name ? undefined : Reflect.get(plugIns, name),
  })
}
