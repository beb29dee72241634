import { customer } from './operations/customer'
import { merchants } from './operations/merchants'
import { orders } from './operations/orders'
import { products } from './operations/products'
import { site } from './operations/site'
import { widgetStat } from './operations/statistics'

/**
 * All calls of the backend, by group and name. The client makes its functions from this table, and the
 * backend's stand-in uses it to answer them.
 */
export const backendOperations = {
  ...site,
  ...customer,
  ...orders,
  products,
  merchants,
  widgetStat,
}
