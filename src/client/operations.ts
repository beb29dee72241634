import { customer } from './operations/customer'
import { merchants } from './operations/merchants'
import { orders } from './operations/orders'
import { products } from './operations/products'
import { site } from './operations/site'
import { widgetStat } from './operations/statistics'

/**
 * Everything that is ever asked of the backend, by group and name, as it travels. The client makes
 * its functions from this table, and the backend's stand-in answers from it.
 */
export const operations = { ...site, ...customer, ...orders, products, merchants, widgetStat }
