import { failureText } from '../../client/failure-text'
import { askOutsideService } from '../ask-outside-service'
import { shellPlugin } from '../native-shell'

interface ApplePayment {
  /** The text that the phone shows beside the amount, like "Total". */
  itemName: string
  /** The name of the business that gets the payment. */
  paymentReceiver: string
  /** In dollars, like "42.10". */
  amount: string
  /** The app's id for payments at Apple, not the id of a store. */
  merchantIdentifier: string
}

const UNAVAILABLE_TEXT = 'This device cannot make apple pay payments.'
const NOT_PAID_TEXT =
  'Unable to complete the transaction using apple pay. Try to use a regular credit card instead.'

/**
 * Opens the phone's payment sheet. Resolves to a nonce, a one-time code with which the backend can charge the
 * payment. Works only in the app's native shell.
 */
export function requestApplePayNonce(clientToken: string, payment: ApplePayment): Promise<string> {
  return askOutsideService((resolve, reject) => {
    const applePay = shellPlugin('applePay')
    if (!applePay) return reject(new Error(UNAVAILABLE_TEXT))
    const fail = (logText: string, shopperText: string) => (failure: unknown) => {
      console.error(logText, failureText(failure))
      reject(new Error(shopperText))
    }
    // `request` doesn't wait for `initialise`, so that the payment sheet opens at once.
    applePay.initialise(clientToken).catch(fail("Can't initialize apple pay", UNAVAILABLE_TEXT))
    applePay
      .request({ ...payment, countryCode: 'US', currency: 'USD' })
      .then(resolve, fail('Error getting nonce from braintree', NOT_PAID_TEXT))
  })
}
