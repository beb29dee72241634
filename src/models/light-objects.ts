import { MultipleMerchantsError, OutOfStockError } from './cart-errors'
import { PaymentMethod } from './payment-method'

/** The models that need no backend client, by their public names. Merchants' own pages have only these. */
export const lightObjects = {
  /** Older builds of the phone app call this while they load. */
  Location: { getCurrentLocation: () => ({}) },
  Errors: { OutOfStockError, MultipleMerchantsError },
  PaymentMethod,
}
