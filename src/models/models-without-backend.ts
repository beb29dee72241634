import { MultipleMerchantsError, OutOfStockError } from './cart-errors'
import { PaymentMethod } from './payment-method'

/**
 * The models that work without the backend client, under the names by which merchants' own code uses them. A
 * merchant's own page has only these models; our pages have all of `orvixObjects`.
 */
export const modelsWithoutBackend = {
  /** Finds no location. Older builds of the phone app call this while they load, and need an answer. */
  Location: { getCurrentLocation: () => ({}) },
  Errors: { OutOfStockError, MultipleMerchantsError },
  PaymentMethod,
}
