import { customer } from './operations/customer'
import { merchants } from './operations/merchants'
import { orders } from './operations/orders'
import { products } from './operations/products'
import { site } from './operations/site'
import { widgetStat } from './operations/statistics'

/**
 * Describes all backend calls, by name; some of them are in groups, like `products`. The client makes its
 * functions from this table. The stand-in for the backend, with which we develop and test, finds in it which
 * call a request is.
 */
export const backendOperations = {
  ...site,
  ...customer,
  ...orders,
  products,
  merchants,
  widgetStat,
}
