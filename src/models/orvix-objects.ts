import { Cart } from './cart'
import { MultipleMerchantsError, OutOfStockError } from './cart-errors'
import { Customer } from './customer'
import { PaymentMethod } from './payment-method'
import { Search } from './search'

/** The models by their outward names, for pages that take them from a global. */
export const orvixObjects = {
  /** Older builds of the phone app ask for it while they load. */
  Location: { getCurrentLocation: () => ({}) },
  Errors: { OutOfStockError, MultipleMerchantsError },
  Cart,
  Customer,
  Search,
  PaymentMethod,
}

declare global {
  var OrvixObjects: Partial<typeof orvixObjects> | undefined
}
