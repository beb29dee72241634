// @vitest-environment jsdom
import { afterEach, expect, test, vi } from 'vitest'
import { onAnyChange } from '../tools/changes'
import { type NativeShell, shellPlugin } from './native-shell'
import { requestApplePayNonce } from './payments/apple-pay'
import { signInWithFacebook } from './sign-in/facebook'
import { signInWithGoogle } from './sign-in/google'

/**
 * Checks `shellPlugin`, Apple Pay and the sign-ins with small objects as the native shell. Each
 * test installs its plug-ins before it calls the code, because `shellPlugin` looks them up on
 * `window` at each call. The shell is deleted after each test, and the cast allows a shell with
 * just the members that a test needs.
 */
const installShell = (shell: object) => {
  window.nativeShell = shell as NativeShell
}
afterEach(() => {
  delete window.nativeShell
})

test('the page is drawn again after each answer and each event of a plug-in', async () => {
  let press = () => {}
  installShell({
    network: { type: 'none' },
    dialogs: { confirm: async () => 2 },
    backButton: {
      onPress(listener: () => void) {
        press = listener
      },
    },
  })
  const drawn = vi.fn()
  onAnyChange(drawn)
  expect(shellPlugin('cardScanner')).toBeUndefined()
  // Spreading reads each property through the proxy, which passes on values that aren't functions
  // unchanged.
  expect({ ...shellPlugin('network') }).toEqual({ type: 'none' })
  expect(await shellPlugin('dialogs')?.confirm('Leave?', '', ['No', 'Yes'])).toBe(2)
  await vi.waitFor(() => expect(drawn).toHaveBeenCalled())

  // The proxy wraps the listener, so `press` now holds a function that also redraws.
  shellPlugin('backButton')?.onPress(() => {})
  // Lets the redraw after the `onPress` call itself finish. Otherwise it could be counted together
  // with the one from `press()`.
  await new Promise(resolve => setTimeout(resolve))
  drawn.mockClear()
  press()
  expect(drawn).toHaveBeenCalledOnce()
})

const PAYMENT = { itemName: '', paymentReceiver: '', amount: '0.99', merchantIdentifier: '' }
const never = () => new Promise(() => {})
/**
 * Rejects with a plain string instead of an `Error`. The message for Google below has to quote it.
 */
const fails = async () => Promise.reject('12501')

// In the two Apple Pay cases with a plug-in, one promise stays pending, so the message must come
// from the other one's failure. A closed payment sheet is thus reported even while `initialise`
// hasn't answered.
test.each([
  ['Apple Pay', () => requestApplePayNonce('t', PAYMENT), {}, 'This device cannot make apple pay'],
  [
    'Apple Pay that is not set up',
    () => requestApplePayNonce('t', PAYMENT),
    { applePay: { initialise: fails, request: never } },
    'This device cannot make apple pay',
  ],
  [
    'Apple Pay that the shopper closed',
    () => requestApplePayNonce('t', PAYMENT),
    { applePay: { initialise: never, request: fails } },
    'Try to use a regular credit card',
  ],
  [
    'Google',
    signInWithGoogle,
    { google: { signInSilently: fails, signIn: fails } },
    `We couldn't connect with Google, because: "12501"`,
  ],
  ['Facebook', signInWithFacebook, {}, 'This device cannot sign in with Facebook.'],
])('%s fails with a message for the shopper', async (_, start, shell, message) => {
  vi.spyOn(console, 'error').mockImplementation(() => {})
  installShell(shell)
  await expect(start()).rejects.toThrow(message)
})

test('shoppers can choose another Google account than the last time', async () => {
  const disconnect = vi.fn(async () => {})
  // The silent sign-in succeeds, so there is a last account to forget before `signIn`.
  const google = { signInSilently: async () => {}, disconnect }
  installShell({
    google: { ...google, signIn: async () => ({ accessToken: '', serverAuthCode: 'c' }) },
  })
  expect(await signInWithGoogle()).toBe('c')
  expect(disconnect).toHaveBeenCalledOnce()
})
