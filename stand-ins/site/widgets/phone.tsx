/*
 * Tests the phone's plug-ins by hand. One row of buttons calls plug-ins and shows each answer or
 * failure; a second row makes the simulated phone cause events, and the page reports what it
 * heard. Both rows end in plain fields of PlugInTestPage followed by a redraw. The phone and the
 * log of calls are read from the global window, and without a phone the event buttons are
 * disabled.
 */
import { Component } from 'preact'
import { failureText } from '../../../src/client/failure-text'
import { shellPlugin } from '../../../src/outside/native-shell'
import { requestApplePayNonce } from '../../../src/outside/payments/apple-pay'
import { signInWithApple } from '../../../src/outside/sign-in/apple'
import { signInWithFacebook } from '../../../src/outside/sign-in/facebook'
import { signInWithGoogle } from '../../../src/outside/sign-in/google'
import { hasNativeShell } from '../../../src/tools/native-shell'
import { mount, redraw } from '../../../src/view/redraw'
import { FaultSwitches } from '../outside/faults'

const BACKEND_ORIGIN = 'http://127.0.0.1:3001'

/** Each button's text, and the call to the phone's plug-in that the button makes. */
const PLUG_IN_CALLS: Record<string, () => unknown> = {
  'Which phone?': () => shellPlugin('device'),
  'Keep a preference': () => shellPlugin('preferences')?.store('store', 'providence'),
  'Read the preference': () => shellPlugin('preferences')?.fetch('store'),
  'Set a cookie': () => shellPlugin('cookies')?.set(BACKEND_ORIGIN, 'user_id', '7'),
  'Read the cookies': () => shellPlugin('cookies')?.read(BACKEND_ORIGIN),
  // As in most entries here, "?." turns a missing plug-in into undefined, so the page says "No
  // answer" instead of showing a failure.
  Ask: () => shellPlugin('dialogs')?.confirm('Leave the app?', 'Tarrow & Finch', ['No', 'Yes']),
  'Scan a barcode': () => shellPlugin('barcodeScanner')?.scan(BARCODE_SCANNER_OPTIONS),
  'Scan a card': async () =>
    (await shellPlugin('cardScanner')?.scan(CARD_SCANNER_OPTIONS))?.number.slice(-4),
  Share: () => shellPlugin('sharing')?.sheet('I just used Tarrow & Finch’s app'),
  'Open a page': () =>
    void shellPlugin('inAppBrowser')?.open('https://pellmora.example', '_system', ''),
  'Rate the app': () => shellPlugin('storeReview')?.open('1234567'),
  'Show the way': () => shellPlugin('navigation')?.navigate('118 Wickenmoor Street', ROUTE_LABELS),
  'Which network?': () => shellPlugin('network')?.type,
  'Colour the status bar': () => shellPlugin('statusBar')?.setColor('#f2f2f2'),
  'Sign in with Google': signInWithGoogle,
  'Sign in with Facebook': signInWithFacebook,
  'Sign in with Apple': signInWithApple,
  'Pay with Apple Pay': () => requestApplePayNonce('client-june', PAYMENT),
}

const PUSH_OPTIONS = {
  android: { icon: 'icon_push' },
  ios: { alert: 'true', badge: 'true', sound: 'true', categories: {} },
} as const
/**
 * PLUG_IN_CALLS names this constant, and the three besides PUSH_OPTIONS that follow it, before
 * they are initialized. That works because its arrow functions read them only when a button is
 * pressed; a direct reference there would throw while the module loads.
 */
const BARCODE_SCANNER_OPTIONS = {
  preferFrontCamera: false,
  showFlipCameraButton: true,
  prompt: 'Place a barcode inside the scan area',
  formats: 'UPC_E,UPC_A,EAN_8,EAN_13',
}
/**
 * Of the scanned number, the page keeps only the last four digits: one that ends in 1234 is shown
 * as "1234".
 */
const CARD_SCANNER_OPTIONS = {
  requireExpiry: true,
  requireCVV: true,
  requirePostalCode: true,
  requireCardholderName: true,
  suppressManualEntry: false,
  suppressConfirmation: false,
  hideLogo: true,
  keepApplicationTheme: false,
}
const ROUTE_LABELS = { destinationName: 'Tarrow & Finch', startName: 'Your location' }
/**
 * The amount is text, which keeps its last zero; the number 42.10 would print as 42.1.
 */
const PAYMENT = {
  itemName: 'Total',
  paymentReceiver: 'Tarrow & Finch',
  amount: '42.10',
  merchantIdentifier: 'merchant.example',
}

class PlugInTestPage extends Component {
  private answer = ''
  private hasFailed = false
  private lastEvent = 'Nothing yet'

  /**
   * These listeners are added once per mounting and nothing here removes them, so the component is
   * meant to stay for as long as the page does.
   */
  override componentDidMount() {
    shellPlugin('backButton')?.onPress(() => this.showEvent('the back button'))
    shellPlugin('keyboard')?.onHeight(height => this.showEvent(`a keyboard of ${height} pixels`))
    // Browsers fire their own offline and online events at window. Listening on document hears
    // those that are dispatched there instead.
    document.addEventListener('offline', () => this.showEvent('that the phone is offline'))
    document.addEventListener('online', () => this.showEvent('that the phone is online'))
  }

  /**
   * The fields are not component state, so without the redraw the new text would not appear.
   */
  private showEvent(description: string) {
    this.lastEvent = `The app heard ${description}`
    redraw()
  }

  /**
   * Takes requests that return a value as well as those that return a promise. If two overlap, the
   * one that settles last leaves its answer on the page.
   */
  private async callPlugIn(request: () => unknown) {
    // Clears hasFailed, so that a success after a failure loses the "failed" class.
    Object.assign(this, { answer: '…', hasFailed: false })
    try {
      // JSON.stringify returns undefined for undefined, which is what a missing plug-in or "Open a
      // page" with its void gives, and ?? then supplies the text. A string answer appears in
      // quotes. A request that throws at once and one that rejects both reach the catch.
      this.answer = JSON.stringify(await request()) ?? 'No answer'
    } catch (failure) {
      Object.assign(this, { answer: failureText(failure), hasFailed: true })
    }
    // Placed after the try and catch, so that answers and failures are both drawn.
    redraw()
  }

  /**
   * An arrow function, because render puts it in a table and callPlugIn calls it without an
   * object. The result of registering goes to the answer, while messages that arrive later go to
   * the last event.
   */
  private readonly registerForPushes = () =>
    shellPlugin('push')?.register(PUSH_OPTIONS, ({ message }) => this.showEvent(`“${message}”`))

  render() {
    // Read at each rendering, so the log shows the calls made up to then. In a browser without a
    // shell the default gives an empty list.
    const { phone, plugInCalls = [] } = window
    // Nothing here sets lastEvent directly. The text changes only when the phone's event comes
    // back through the listeners in componentDidMount or the push handler.
    const events: Record<string, () => void> = {
      'Send a push': () => phone?.sendPushToOpenApp({ message: 'Harvest week has begun' }),
      'Lose the network': () => phone?.setOnline(false),
      'Find the network': () => phone?.setOnline(true),
      'Press back': () => phone?.pressBack(),
      'Show the keyboard': () => phone?.showKeyboard(291),
    }
    return (
      <div class="outside">
        <header>
          <h1>The phone’s shell</h1>
          <p class="lead">
            {hasNativeShell() ? 'This page runs in a phone. ' : 'This page runs in a browser. '}
            Open it <a href="?native-shell=iOS">on an iPhone</a>,{' '}
            <a href="?native-shell=Android">on Android</a> or <a href="?">without a shell</a>.
          </p>
          <FaultSwitches />
        </header>
        <section>
          <h2>The app asks</h2>
          <div class="outside-row">
            {Object.entries({ ...PLUG_IN_CALLS, 'Take pushes': this.registerForPushes }).map(
              ([name, request]) => (
                <button
                  key={name}
                  type="button"
                  class="site quiet"
                  onClick={() => this.callPlugIn(request)}
                >
                  {name}
                </button>
              ),
            )}
          </div>
          <output class={this.hasFailed ? 'failed' : ''}>{this.answer}</output>
        </section>
        <section>
          <h2>The phone tells</h2>
          <div class="outside-row">
            {Object.entries(events).map(([name, trigger]) => (
              <button
                key={name}
                type="button"
                class="site quiet"
                disabled={!phone}
                onClick={trigger}
              >
                {name}
              </button>
            ))}
          </div>
          <output>{this.lastEvent}</output>
        </section>
        <section>
          <h2>The shell was told</h2>
          <ol>
            {plugInCalls.map((line, index) => (
              <li key={index}>{line}</li>
            ))}
          </ol>
        </section>
      </div>
    )
  }
}

// The page must contain an element with the id "phone", since the "!" only silences the type
// check.
mount(() => <PlugInTestPage />, document.getElementById('phone')!)
