import { MultipleMerchantsError, OutOfStockError } from './cart-errors'
import { PaymentMethod } from './payment-method'

/**
 * The models that work without the backend client, under the names by which merchants' own code uses them. On
 * a merchant's own page these are the only models; `orvixObjects` also has the others.
 */
export const modelsWithoutBackend = {
  /** Older builds of the phone app call this while they load. */
  Location: { getCurrentLocation: () => ({}) },
  Errors: { OutOfStockError, MultipleMerchantsError },
  PaymentMethod,
}
