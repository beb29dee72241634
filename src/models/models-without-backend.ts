import { MultipleMerchantsError, OutOfStockError } from './cart-errors'
import { PaymentMethod } from './payment-method'

/**
 * The models that work without the backend client, under the names by which merchants' own code uses them. Our
 * loader gives a merchant's page only these models.
 */
export const modelsWithoutBackend = {
  /** Does nothing. Older builds of the phone app call `getCurrentLocation` while they load. */
  Location: { getCurrentLocation: () => ({}) },
  Errors: { OutOfStockError, MultipleMerchantsError },
  PaymentMethod,
}
