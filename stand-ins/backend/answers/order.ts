import { API_ERROR } from '../../../src/client/api-result'
import type { ModifierChoice } from '../../../src/client/records/cart'
import type { OfferType } from '../../../src/client/records/search'
import { priceText, toCents } from '../money'
import { flagOf, listOf, numberOf, type Parameters, recordOf, textOf } from '../parameters'
import { Refusal } from '../refusal'
import type { Product, ProductOption } from '../shop/products'
import type { Store } from '../shop/stores'
import type { Shop } from '../state/shop'
import { readModifiers } from './cart'

/** A shopper's order. Its products exist, belong to one store and are in stock. */
export interface Order {
  store: Store
  offerType: OfferType
  lines: OrderLine[]
  tip: number
  coupon: string
  addDeliveryFee: boolean
  useStoreCredit: boolean
  shippingOption: string
  options: string[]
  window?: { start: string; end: string }
  note: string
}

export interface OrderLine {
  product: Product
  option: ProductOption
  quantity: number
  modifiers: ModifierChoice[]
  /** The price of one unit with its add-ons, in cents. */
  price: number
  /** The price that the shopper saw, without add-ons. */
  shownPrice: number
}

export function readOrder(shop: Shop, sent: Parameters): Order {
  const lines = listOf(sent.products).map(entry =>
    readLine(shop, recordOf(recordOf(entry).product)),
  )
  const [first] = lines
  if (!first) throw new Refusal(API_ERROR.missingParameter, 'There is nothing in this order.')
  if (lines.some(({ option }) => option.store !== first.option.store)) {
    throw new Refusal(API_ERROR.invalidParameter, 'An order takes the products of one store only.')
  }
  const { start, end } = recordOf(sent.delivery_window ?? sent.pickup_window)
  return {
    store: shop.store(first.option.store),
    offerType: textOf(sent.offer_type) as OfferType,
    lines,
    tip: Math.max(0, toCents(numberOf(sent.tip))),
    coupon: textOf(sent.coupon).trim().toUpperCase(),
    addDeliveryFee: flagOf(sent.add_delivery_fee),
    useStoreCredit: flagOf(sent.store_credit),
    shippingOption: textOf(sent.shipping_option),
    options: listOf(sent.order_options).map(option => textOf(recordOf(option).key)),
    window: start ? { start: textOf(start), end: textOf(end) } : undefined,
    note: textOf(sent.order_note),
  }
}

function readLine(shop: Shop, line: Parameters): OrderLine {
  const product = shop.product(textOf(line.product_id))
  const option = shop.option(product.id, textOf(line.option_id))
  const quantity = numberOf(line.quantity)
  if (!Number.isInteger(quantity) || quantity < 1) {
    throw new Refusal(API_ERROR.invalidParameter, `How many of ${product.name}?`)
  }
  if (!option.price) {
    throw new Refusal(
      API_ERROR.invalidTransaction,
      `Please call the store about ${product.name}; it is not sold online.`,
    )
  }
  if (quantity > option.stock) {
    const left = option.stock ? `Only ${option.stock} of ${product.name} left.` : ''
    throw new Refusal(API_ERROR.invalidTransaction, left || `${product.name} is sold out.`)
  }
  const modifiers = readModifiers(line.product_modifiers).map(({ key }) => {
    const id = key.split('_')[0]
    const modifier = option.modifiers.find(modifier => modifier.id === id)
    if (modifier) return { key, title: modifier.title, fee: modifier.fee }
    throw new Refusal(API_ERROR.invalidParameter, `${product.name} does not come with this extra.`)
  })
  const extras = modifiers.reduce((sum, { fee = 0 }) => sum + toCents(fee), 0)
  const price = option.price + extras
  return { product, option, quantity, modifiers, price, shownPrice: toCents(numberOf(line.price)) }
}

/** Refuses an order if a price has changed since the shopper saw it. */
export function checkPrices(order: Order): void {
  const changed = order.lines.find(({ option, shownPrice }) => option.price !== shownPrice)
  if (!changed) return
  throw new Refusal(
    API_ERROR.invalidTransaction,
    `The price of ${changed.product.name} is now ${priceText(changed.option.price)}. Please review your cart.`,
  )
}
