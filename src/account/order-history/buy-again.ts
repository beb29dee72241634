import type { HistoryOrderRecord } from '../../client/records/order'
import type { ProductRecord } from '../../client/records/product'
import { messages } from '../../common/message-service'
import { cartStore } from '../../models/cart-store'
import { escapeMarkup } from '../../tools/escape-markup'
import { sameId } from '../../tools/same-id'

/**
 * Chooses the size in which the product was bought. If the order does not say that, or the store no longer
 * has this size, chooses the first one in stock.
 */
export function selectBoughtSize(product: ProductRecord) {
  const sizes = product.merchants?.[0]?.product_options ?? []
  const bought = product.options?.[0]?.option_id
  product.option =
    sizes.find(({ option_id }) => sameId(option_id, bought)) ??
    sizes.find(({ quantity }) => quantity == null || quantity > 0) ??
    sizes[0]
}

function isAvailable(product: ProductRecord) {
  return Number(product.option?.quantity) > 0 && cartStore().isForSale(product)
}

/**
 * Adds one of each product of a past order to the cart, unless the cart has it already. Nothing is ordered
 * yet. A message names the products that can't be had.
 */
export function buyOrder({ single_product_orders }: HistoryOrderRecord) {
  const missing: string[] = []
  for (const { product } of single_product_orders ?? [])
    if (product && isAvailable(product)) cartStore().addMissing(product)
    else missing.push(`${escapeMarkup(product?.name ?? 'One that is no longer sold')}<br>`)
  if (missing.length)
    messages().error(`Sorry, the following products are unavailable: <br>${missing.join('')}`)
}
