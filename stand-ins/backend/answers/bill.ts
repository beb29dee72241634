import { API_ERROR } from '../../../src/client/api-result'
import type { PriceDescriptor, ShippingOption } from '../../../src/client/records/order'
import { priceText, takePercent, toCents } from '../money'
import type { Parameters } from '../parameters'
import { Refusal } from '../refusal'
import { TAX_PERCENT } from '../shop/stores'
import { checkDeliveryTime, type DeliveryFee, deliveryFee } from './delivery'
import type { Order } from './order'

/** What an order costs. Amounts are in cents, except in the records of shipping methods. */
export interface Bill {
  /** The price of all products before any discount. */
  subtotal: number
  discount: number
  delivery?: DeliveryFee
  /** The shipping methods that the shopper can choose from. */
  shippingOptions: ShippingOption[]
  /** The chosen shipping method. */
  shipping?: ShippingOption
  /** The part of the price that is paid with store credit. */
  storeCredit: number
  tax: number
  tip: number
  total: number
  /** The rows of the bill as the shopper reads them. */
  lines: PriceDescriptor[]
}

/**
 * Calculates an order's bill. Without an address it contains no delivery fee: shoppers see a first
 * total before they give one.
 */
export function billFor(order: Order, address: Parameters, credit: number, now: Date): Bill {
  const { store, offerType, tip } = order
  const subtotal = sum(order.lines.map(({ price, quantity }) => price * quantity))
  const quantityDiscounts = sum(order.lines.map(quantityDiscount))
  const discount = quantityDiscounts + couponDiscount(order.coupon, subtotal - quantityDiscounts)
  const discountedSubtotal = subtotal - discount

  // Gift cards are sent by e-mail and not taxed.
  const hasBottles = order.lines.some(({ product }) => product.mainCategory !== 'gifts')
  const isDelivered = hasBottles && offerType === 'delivery'
  if (isDelivered) checkDeliveryTime(store, order.timeWindow?.start, now)
  const hasAddress = Object.keys(address).length > 0
  const delivery =
    isDelivered && hasAddress ? deliveryFee(store, address, discountedSubtotal) : undefined
  const fee =
    delivery && (order.addDeliveryFee || delivery.force_delivery_fee) ? delivery.amount : 0

  if (offerType === 'shipping' && !store.shipping) {
    throw new Refusal(API_ERROR.noDelivery, `${store.name} does not ship.`)
  }
  const shippingOptions = offerType === 'shipping' ? shippingMethods(discountedSubtotal) : []
  const shipping = shippingOptions.find(({ code }) => code === order.shippingOption)

  const extras = extrasFor(offerType).filter(({ key }) => order.extras.includes(key))
  const tax = hasBottles ? takePercent(discountedSubtotal, TAX_PERCENT) : 0
  const beforeCredit =
    discountedSubtotal +
    fee +
    toCents(shipping?.amount ?? 0) +
    sum(extras.map(extra => extra.fee)) +
    tax +
    tip
  const isCreditUsed = order.useStoreCredit && credit > toCents(store.minimum_store_credit_amount)
  const storeCredit = isCreditUsed ? Math.min(credit, beforeCredit) : 0
  const total = beforeCredit - storeCredit

  const line = (key: string, title: string, amount: number, always = false) =>
    amount || always ? [{ key, title, value: priceText(amount) }] : []
  return {
    subtotal,
    discount,
    delivery,
    shippingOptions,
    shipping,
    storeCredit,
    tax,
    tip,
    total,
    lines: [
      ...line('subtotal_amount', 'Subtotal', subtotal, true),
      ...line('discount_amount', 'Discount', -discount),
      ...line('delivery_fee', 'Delivery Fee', fee, Boolean(delivery)),
      ...line('shipping_amount', 'Shipping', toCents(shipping?.amount ?? 0)),
      ...extras.flatMap(extra => line(extra.key, extra.title, extra.fee)),
      ...line('tax_amount', 'Tax', tax, true),
      ...line('tip_amount', 'Tip', tip),
      ...line('store_credit_used', 'Store Credit', -storeCredit),
      ...line('total_amount', 'Total', total, true),
    ],
  }
}

/**
 * The discount for buying several units of a product. Each number of units has its own discount, and
 * a shopper gets only the highest one.
 */
function quantityDiscount({ option, quantity }: Order['lines'][number]): number {
  const steps = option.quantityDiscounts.filter(step => quantity >= step.quantity)
  return Math.max(0, ...steps.map(({ totalSaving }) => totalSaving))
}

/** The discount of each promo code; amounts in cents. Some are for orders of at least `minimum`. */
const coupons: Record<string, { percent?: number; amount?: number; minimum?: number }> = {
  WELCOME10: { percent: 10 },
  HARVEST10: { percent: 10 },
  TENOFF100: { amount: 10_00, minimum: 100_00 },
}

function couponDiscount(code: string, subtotal: number): number {
  if (!code) return 0
  const coupon = coupons[code]
  if (!coupon) {
    throw new Refusal(API_ERROR.invalidParameter, `The promo code ${code} is not valid.`)
  }
  const { percent = 0, amount = 0, minimum = 0 } = coupon
  if (subtotal < minimum) {
    const reason = `The promo code ${code} is for orders of ${priceText(minimum)} or more.`
    throw new Refusal(API_ERROR.couponMinimumNotReached, reason, reason)
  }
  return Math.min(subtotal, amount + takePercent(subtotal, percent))
}

function shippingMethods(discountedSubtotal: number): ShippingOption[] {
  return [
    {
      code: 'ground',
      pretty_name: 'Ground, 3 to 5 days',
      amount: discountedSubtotal >= 200_00 ? 0 : 14.95,
    },
    { code: 'express', pretty_name: 'Express, next day', amount: 34.95 },
  ]
}

/**
 * The extras that a shopper can choose for a whole order, with fees in cents. The backend's records
 * call them order options.
 */
export function extrasFor(offerType: string) {
  if (offerType === 'pick_up') return []
  const signature = {
    key: 'adult-signature',
    title: 'Adult signature',
    subtitle: 'Somebody over 21 must be there to sign.',
    fee: 0,
    required: true,
  }
  const chilled = {
    key: 'chilled',
    title: 'Bring it cold',
    subtitle: 'White, sparkling and beer leave our fridge at the last minute.',
    fee: 3_00,
    required: false,
  }
  return offerType === 'delivery' ? [signature, chilled] : [signature]
}

function sum(amounts: number[]): number {
  return amounts.reduce((total, amount) => total + amount, 0)
}
