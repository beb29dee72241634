/*
 * Fills a customer's order history at the Providence store with made-up orders. Their lines come
 * from products that this store sells in the backend's database, and the position of an order in
 * the list decides its products, quantities, type and date. Apart from the dates, which count back
 * from now, the same database gives the same orders.
 */
import type { HistoryOrderRecord } from '../src/client/records/order'
import { orderHistoryLine } from './backend/answers/orders'
import type { Backend } from './backend/backend'
import { toDollars } from './backend/money'
import { PROVIDENCE_ID } from './backend/shop/stores'
import type { Customer } from './backend/state/customer'

const DAY_MS = 24 * 60 * 60 * 1000

const ORDER_TYPES = [
  ['pick_up', 'pick up'],
  ['delivery', 'delivery'],
  ['shipping', 'shipping'],
  ['scheduled', 'scheduled delivery'],
] as const

/** Adds 23 past orders, which are too many for one page, and two with missing data. */
export function addPastOrders({ database }: Backend, customer: Customer): void {
  // Takes a product's first Providence option with a price other than zero, and skips products
  // without one. No add-ons are chosen, so the plain price serves as the full one.
  const sold = database.products.flatMap(product => {
    const option = product.options.find(({ storeId, price }) => storeId === PROVIDENCE_ID && price)
    return option ? [{ product, option, priceWithAddOns: option.price }] : []
  })
  const orders = Array.from({ length: 23 }, (_, index): HistoryOrderRecord => {
    // Orders have one to four lines: order 0 has product 0, order 3 has products 3 to 6. The last
    // order starts at product 22, so a shorter list leaves later orders without lines.
    const lines = sold.slice(index, index + 1 + (index % 4))
    // Quantities run from 1 to 3. The two lines of order 1 get 2 and 3.
    const bought = lines.map((line, at) => ({ ...line, quantity: 1 + ((index + at) % 3) }))
    const [type, pretty_type] = ORDER_TYPES[index % ORDER_TYPES.length]!
    const subtotal = bought.reduce(
      (sum, { priceWithAddOns, quantity }) => sum + priceWithAddOns * quantity,
      0,
    )
    // Order 0 is 3 days old, order 1 is 20 and order 22 is 377, so the list runs from new to old.
    return {
      id: `old-order-${index}`,
      short_id: `TF${1000 - index}`,
      type,
      pretty_type,
      created_at: new Date(Date.now() - (3 + 17 * index) * DAY_MS).toISOString(),
      subtotal_amount: toDollars(subtotal),
      shipping_information: { tracking_numbers: type === 'shipping' ? ['TF4711', 'TF4712'] : [] },
      single_product_orders: bought.map(line => orderHistoryLine(database, line, customer)),
    }
  })
  customer.orders.set(PROVIDENCE_ID, [...createOrdersWithMissingData(orders), ...orders])
}

/** An order with products that are no longer sold, and one without products or a known type. */
function createOrdersWithMissingData([first]: HistoryOrderRecord[]): HistoryOrderRecord[] {
  // Needs a first order with at least one line, and throws if the store sells nothing.
  const [line] = first!.single_product_orders!
  const { product } = line!
  const noLongerSold = {
    ...product,
    id: 'gone',
    name: 'Old <b>friend</b>',
    merchants: [],
    options: [],
  }
  return [
    {
      ...first,
      id: 'order-with-gone-products',
      short_id: 'TF1001',
      single_product_orders: [
        { product: null as never, quantity: 2 },
        { product: noLongerSold, quantity: 1 },
        line!,
      ],
    },
    {
      id: 'order-of-a-ticket',
      type: 'drone' as never,
      pretty_type: 'by <i>drone</i>',
      single_product_orders: null as never,
    },
  ]
}
