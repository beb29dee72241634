import { failureText } from '../../client/failure-text'
import { askOutside } from '../ask-outside'
import { shellPlugin } from '../native-shell'

interface ApplePayment {
  /** What is paid for, as the phone shows it. */
  itemName: string
  paymentReceiver: string
  /** In dollars, as in "42.10". */
  amount: string
  merchantIdentifier: string
}

const NOT_HERE = 'This device cannot make apple pay payments.'
const NOT_PAID =
  'Unable to complete the transaction using apple pay. Try to use a regular credit card instead.'

/** Has the shopper pay on the phone's own sheet, which only the app in its shell can open. */
export function requestApplePayNonce(clientToken: string, payment: ApplePayment): Promise<string> {
  return askOutside((resolve, reject) => {
    const applePay = shellPlugin('applePay')
    if (!applePay) return reject(new Error(NOT_HERE))
    const fail = (line: string, words: string) => (failure: unknown) => {
      console.error(line, failureText(failure))
      reject(new Error(words))
    }
    // The sheet may open while the processor is still getting ready.
    applePay.initialise(clientToken).catch(fail("Can't initialize apple pay", NOT_HERE))
    applePay
      .request({ ...payment, countryCode: 'US', currency: 'USD' })
      .then(resolve, fail('Error getting nonce from braintree', NOT_PAID))
  })
}
