import { API_ERROR } from '../../../src/client/api-result'
import type { ModifierChoice } from '../../../src/client/records/cart'
import type { OfferType } from '../../../src/client/records/search'
import { priceText, toCents } from '../money'
import { flagOf, listOf, numberOf, type RequestParameters, recordOf, textOf } from '../parameters'
import { Refusal } from '../refusal'
import type { Product, ProductOption } from '../shop/products'
import type { Store } from '../shop/stores'
import type { Database } from '../state/database'
import { readAddOns } from './cart'

/** A shopper's order, already checked: its products exist, belong to one store and are in stock. */
export interface Order {
  store: Store
  /** How the shopper gets the order: by pick-up, delivery or shipping. */
  offerType: OfferType
  lines: OrderLine[]
  /** In cents. */
  tip: number
  coupon: string
  /**
   * Whether the shopper agrees to pay for delivery. If not, the store refuses an order that is too small
   * for free delivery.
   */
  acceptsDeliveryFee: boolean
  useStoreCredit: boolean
  /** The code of the shipping method, such as "express". */
  shippingMethodCode: string
  /** What the shopper chose for the whole order, such as "chilled". */
  chosenExtras: string[]
  /** When the shopper wants the order, in the store's time. Missing if they want it now. */
  timeWindow?: { start: string; end: string }
  note: string
}

export interface OrderLine {
  product: Product
  /** The chosen option of the product, with the store's price and stock for it. */
  option: ProductOption
  quantity: number
  /** The chosen add-ons, such as gift wrap. The backend's records call them modifiers. */
  addOns: ModifierChoice[]
  /** For one unit, in cents. */
  priceWithAddOns: number
  /** What the shopper saw as the price of one unit without add-ons, in cents. */
  shownOptionPrice: number
}

export function parseOrder(database: Database, sent: RequestParameters): Order {
  const lines = listOf(sent.products).map(entry =>
    parseOrderLine(database, recordOf(recordOf(entry).product)),
  )
  const [first] = lines
  if (!first) throw new Refusal(API_ERROR.missingParameter, 'There is nothing in this order.')
  if (lines.some(({ option }) => option.storeId !== first.option.storeId)) {
    throw new Refusal(API_ERROR.invalidParameter, 'An order takes the products of one store only.')
  }
  const { start, end } = recordOf(sent.delivery_window ?? sent.pickup_window)
  return {
    store: database.getStore(first.option.storeId),
    offerType: textOf(sent.offer_type) as OfferType,
    lines,
    tip: Math.max(0, toCents(numberOf(sent.tip))),
    coupon: textOf(sent.coupon).trim().toUpperCase(),
    acceptsDeliveryFee: flagOf(sent.add_delivery_fee),
    useStoreCredit: flagOf(sent.store_credit),
    shippingMethodCode: textOf(sent.shipping_option),
    chosenExtras: listOf(sent.order_options).map(extra => textOf(recordOf(extra).key)),
    timeWindow: start ? { start: textOf(start), end: textOf(end) } : undefined,
    note: textOf(sent.order_note),
  }
}

function parseOrderLine(database: Database, line: RequestParameters): OrderLine {
  const product = database.getProduct(textOf(line.product_id))
  const option = database.getOption(product.id, textOf(line.option_id))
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
  const addOns = readAddOns(line.product_modifiers).map(({ key }) => {
    // The key begins with the add-on's id. "_" and other text can follow.
    const id = key.split('_')[0]
    const addOn = option.addOns.find(addOn => addOn.id === id)
    if (addOn) return { key, title: addOn.title, fee: addOn.fee }
    throw new Refusal(API_ERROR.invalidParameter, `${product.name} does not come with this extra.`)
  })
  const addOnFees = addOns.reduce((sum, { fee = 0 }) => sum + toCents(fee), 0)
  const price = option.price + addOnFees
  return {
    product,
    option,
    quantity,
    addOns,
    priceWithAddOns: price,
    shownOptionPrice: toCents(numberOf(line.price)),
  }
}

/** Refuses an order if a price has changed since the shopper saw it. */
export function checkPrices(order: Order): void {
  const changed = order.lines.find(
    ({ option, shownOptionPrice }) => option.price !== shownOptionPrice,
  )
  if (!changed) return
  throw new Refusal(
    API_ERROR.invalidTransaction,
    `The price of ${changed.product.name} is now ${priceText(changed.option.price)}. Please review your cart.`,
  )
}
