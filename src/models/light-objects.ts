import { MultipleMerchantsError, OutOfStockError } from './cart-errors'
import { PaymentMethod } from './payment-method'

/** The models that ask no backend, by their outward names: all that merchants' own pages have. */
export const lightObjects = {
  /** Older builds of the phone app ask for it while they load. */
  Location: { getCurrentLocation: () => ({}) },
  Errors: { OutOfStockError, MultipleMerchantsError },
  PaymentMethod,
}
