import { accountOperations } from './operations/customer'
import { generalOperations } from './operations/general'
import { merchantOperations } from './operations/merchants'
import { orderOperations } from './operations/orders'
import { productOperations } from './operations/products'
import { statisticsOperations } from './operations/statistics'

/**
 * Describes the backend calls, by name. Some of them are in groups, like `products`. The client creates its
 * functions from this table, and the small backend for development and tests uses it to recognise requests.
 */
export const backendOperations = {
  ...generalOperations,
  ...accountOperations,
  ...orderOperations,
  products: productOperations,
  merchants: merchantOperations,
  widgetStat: statisticsOperations,
}
