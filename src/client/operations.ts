import { accountOperations } from './operations/customer'
import { generalOperations } from './operations/general'
import { merchantOperations } from './operations/merchants'
import { orderOperations } from './operations/orders'
import { productOperations } from './operations/products'
import { statisticsOperations } from './operations/statistics'

/**
 * Describes all backend calls, by name; some of them are in groups, like `products`. The client makes its
 * functions from this table. The stand-in for the backend, with which we develop and test, finds in it which
 * call a request is.
 */
export const backendOperations = {
  ...generalOperations,
  ...accountOperations,
  ...orderOperations,
  products: productOperations,
  merchants: merchantOperations,
  widgetStat: statisticsOperations,
}
