import type { HistoryOrderRecord } from '../../client/records/order'
import type { ProductRecord } from '../../client/records/product'
import { messages } from '../../common/message-service'
import { cartStore } from '../../models/cart-store'
import { escapeMarkup } from '../../tools/escape-markup'
import type { PublicText } from '../../tools/public-text'
import { sameId } from '../../tools/same-id'

/**
 * Chooses the option that was bought, like a magnum. If the order doesn't name it, or the store no longer has
 * it, chooses the first option that isn't sold out.
 */
export function selectBoughtOption(product: ProductRecord) {
  const options = product.merchants?.[0]?.product_options ?? []
  const boughtOptionId = product.options?.[0]?.option_id
  product.option =
    options.find(({ option_id }) => sameId(option_id, boughtOptionId)) ??
    options.find(({ quantity }) => quantity == null || quantity > 0) ??
    options[0]
}

/**
 * Whether "Buy Again" can add the product. An option of unknown stock can't be added, because the store may
 * have none.
 */
function isAvailable(product: ProductRecord) {
  return Number(product.option?.quantity) > 0 && cartStore().isForSale(product)
}

/**
 * Orders nothing, but adds one of each product of a past order to the cart, unless it is there already. A
 * message names the products that can't be bought now.
 */
export function buyOrder({ single_product_orders }: HistoryOrderRecord) {
  const unavailableNames: string[] = []
  for (const { product } of single_product_orders ?? [])
    if (product && isAvailable(product)) cartStore().addIfMissing(product)
    else unavailableNames.push(`${escapeMarkup(product?.name ?? 'One that is no longer sold')}<br>`)
  if (unavailableNames.length)
    messages().error(
      `Sorry, the following products are unavailable: <br>${unavailableNames.join('')}` as PublicText,
    )
}
