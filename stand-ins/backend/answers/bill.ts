import { API_ERROR } from '../../../src/client/api-result'
import type { PriceDescriptor, ShippingOption } from '../../../src/client/records/order'
import { percentOf, priceText, toCents } from '../money'
import type { RequestParameters } from '../parameters'
import { Refusal } from '../refusal'
import { TAX_PERCENT } from '../shop/stores'
import { calculateDeliveryFee, checkDeliveryTime, type DeliveryFee } from './delivery'
import type { Order } from './order'

/** What an order costs. Amounts are in cents, but the records of shipping methods have dollars. */
export interface Bill {
  /** The price of all products before any discount. */
  subtotal: number
  discount: number
  /**
   * The store's fee for delivery. It is in the total only if the shopper has accepted it, or if the store
   * always charges it.
   */
  quotedDeliveryFee?: DeliveryFee
  shippingMethods: ShippingOption[]
  chosenShipping?: ShippingOption
  usedStoreCredit: number
  tax: number
  tip: number
  total: number
  /** The rows of the bill as the shopper reads them. */
  lines: PriceDescriptor[]
}

/** Until the shopper has entered an address, the bill has no delivery fee. */
export function calculateBill(
  order: Order,
  address: RequestParameters,
  credit: number,
  now: Date,
): Bill {
  const { store, offerType, tip } = order
  const subtotal = sum(
    order.lines.map(({ priceWithAddOns, quantity }) => priceWithAddOns * quantity),
  )
  const quantityDiscounts = sum(order.lines.map(quantityDiscount))
  const discount = quantityDiscounts + couponDiscount(order.coupon, subtotal - quantityDiscounts)
  const discountedSubtotal = subtotal - discount

  // An order of only gift cards is sent by e-mail and not taxed.
  const hasBottles = order.lines.some(({ product }) => product.mainCategory !== 'gifts')
  const isDelivered = hasBottles && offerType === 'delivery'
  if (isDelivered) checkDeliveryTime(store, order.timeWindow?.start, now)
  const hasAddress = Object.keys(address).length > 0
  const deliveryFee =
    isDelivered && hasAddress ? calculateDeliveryFee(store, address, discountedSubtotal) : undefined
  const chargedFee =
    deliveryFee && (order.acceptsDeliveryFee || deliveryFee.force_delivery_fee)
      ? deliveryFee.amount
      : 0

  if (offerType === 'shipping' && !store.shipping) {
    throw new Refusal(API_ERROR.noDelivery, `${store.name} does not ship.`)
  }
  const shippingMethods = offerType === 'shipping' ? shippingMethodsFor(discountedSubtotal) : []
  const chosenShipping = shippingMethods.find(({ code }) => code === order.shippingMethodCode)

  const extras = orderExtrasFor(offerType).filter(({ key }) => order.chosenExtras.includes(key))
  const tax = hasBottles ? percentOf(TAX_PERCENT, discountedSubtotal) : 0
  const beforeCredit =
    discountedSubtotal +
    chargedFee +
    toCents(chosenShipping?.amount ?? 0) +
    sum(extras.map(extra => extra.fee)) +
    tax +
    tip
  const isCreditUsed = order.useStoreCredit && credit > toCents(store.minimum_store_credit_amount)
  const storeCredit = isCreditUsed ? Math.min(credit, beforeCredit) : 0
  const total = beforeCredit - storeCredit

  const billLine = (key: string, title: string, amount: number, always = false) =>
    amount || always ? [{ key, title, value: priceText(amount) }] : []
  return {
    subtotal,
    discount,
    quotedDeliveryFee: deliveryFee,
    shippingMethods,
    chosenShipping,
    usedStoreCredit: storeCredit,
    tax,
    tip,
    total,
    lines: [
      ...billLine('subtotal_amount', 'Subtotal', subtotal, true),
      ...billLine('discount_amount', 'Discount', -discount),
      ...billLine('delivery_fee', 'Delivery Fee', chargedFee, Boolean(deliveryFee)),
      ...billLine('shipping_amount', 'Shipping', toCents(chosenShipping?.amount ?? 0)),
      ...extras.flatMap(extra => billLine(extra.key, extra.title, extra.fee)),
      ...billLine('tax_amount', 'Tax', tax, true),
      ...billLine('tip_amount', 'Tip', tip),
      ...billLine('store_credit_used', 'Store Credit', -storeCredit),
      ...billLine('total_amount', 'Total', total, true),
    ],
  }
}

/** If the quantity is enough for several discounts, the shopper gets only the highest. */
function quantityDiscount({ option, quantity }: Order['lines'][number]): number {
  const steps = option.quantityDiscounts.filter(step => quantity >= step.quantity)
  return Math.max(0, ...steps.map(({ totalSaving }) => totalSaving))
}

/**
 * The discount of each promo code, in percent or in cents. `minimum` is the smallest order that can use the
 * code.
 */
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
  return Math.min(subtotal, amount + percentOf(percent, subtotal))
}

function shippingMethodsFor(discountedSubtotal: number): ShippingOption[] {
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
export function orderExtrasFor(offerType: string) {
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
