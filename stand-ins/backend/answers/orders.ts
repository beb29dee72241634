import { API_ERROR } from '../../../src/client/api-result'
import type { HistoryOrderRecord, OfferedTime } from '../../../src/client/records/order'
import type { BackendCall, Handlers } from '../call'
import { priceText, toDollars } from '../money'
import { recordOf, textOf } from '../parameters'
import { Refusal } from '../refusal'
import type { Customer } from '../state/customer'
import type { Database } from '../state/database'
import { type Bill, calculateBill, orderExtrasFor } from './bill'
import { getShoppersCarts } from './cart'
import { customerRecord } from './customer-record'
import { getOneHourWindows, isOpen } from './delivery'
import { checkPrices, type Order, type OrderLine, parseOrder } from './order'
import { cardFromNonce, chargeCard } from './profile'
import { productRecordAtStores } from './search'

type OrderOperation =
  | 'getOrderOptions'
  | 'getDeliveryTimes'
  | 'getPickupDays'
  | 'getTotal'
  | 'placeOrder'
  | 'getOrderHistory'

export const orderHandlers: Pick<Handlers, OrderOperation> = {
  // What shoppers can choose for a whole order, such as cold bottles.
  getOrderOptions: call => ({
    order_options: orderExtrasFor(call.text('offer_type')).map(extra => ({
      key: extra.key,
      display_name: extra.title,
      display_fee: extra.fee ? priceText(extra.fee) : 'Free',
      subtitle: extra.subtitle,
      required: extra.required,
    })),
  }),

  getDeliveryTimes: call => getOfferedTimes(call, 'delivery_hours'),
  // Returns time windows for the pick-up, not days.
  getPickupDays: call => getOfferedTimes(call, 'business_hours'),

  // A quote can still be refused, since parseOrder checks products, quantities and stock. A price
  // that has changed does not stop it, because checkPrices runs only when the order is placed.
  getTotal: call => {
    const { bill } = parseOrderAndCalculateBill(call)
    // With a subtotal of 5000 and a discount of 500, the discounted subtotal is 4500 cents. The
    // delivery fee is left out if the bill has no quote for it.
    return {
      tax: toDollars(bill.tax),
      discount: toDollars(bill.discount),
      discounted_subtotal_amount: toDollars(bill.subtotal - bill.discount),
      store_credit_used: toDollars(bill.usedStoreCredit),
      delivery_fee: bill.quotedDeliveryFee && {
        ...bill.quotedDeliveryFee,
        amount: toDollars(bill.quotedDeliveryFee.amount),
      },
      shipping_options: bill.shippingMethods,
      shipping_option: bill.chosenShipping,
      price_descriptors: bill.lines,
    }
  },

  placeOrder: call => {
    const { customer } = call
    // Comes first, so that an order sent under another customer's id is refused before it is read.
    if (call.text('customer_id') !== customer.id) {
      throw new Refusal(API_ERROR.authorizationError, 'This is the order of somebody else.')
    }
    const { order, bill } = parseOrderAndCalculateBill(call)
    checkPrices(order)
    refuseUndeliverable(call, order, bill)
    // The last step that can refuse the order. It must stay above the changes below, or a refused
    // card would still cost stock and credit.
    pay(call)

    // Each line holds the option that parseOrder got from the database, and the stock is lowered
    // on that object.
    for (const { option, quantity } of order.lines) option.stock -= quantity
    // Earns 2 percent of the option's price, without add-ons, rounded for each unit. At 1999
    // cents, 39.98 becomes 40, so three units earn 120.
    const earned = order.lines.reduce(
      (sum, { option, quantity }) => sum + Math.round(option.price * 0.02) * quantity,
      0,
    )
    const credit = customer.storeCredits.get(order.store.id) ?? 0
    // With 1000 in credit, 300 used and 120 earned, the new balance is 820. Each store has its own
    // balance.
    customer.storeCredits.set(order.store.id, credit - bill.usedStoreCredit + earned)
    // Only the cart for this store is emptied; the shopper's carts at other stores stay.
    getShoppersCarts(call).delete(order.store.id)

    const id = crypto.randomUUID()
    // The answer below takes its transaction id and type from this record, so that it agrees with
    // the order history.
    const past = orderHistoryRecord(call, order, bill, id)
    // Puts the newest order first, which is the order in which getOrderHistory pages through them.
    customer.orders.set(order.store.id, [past, ...(customer.orders.get(order.store.id) ?? [])])

    return {
      order: {
        id,
        transaction_id: past.short_id,
        type: past.type,
        subtotal_amount: toDollars(bill.subtotal - bill.discount),
        original_subtotal_amount: toDollars(bill.subtotal),
        discount_amount: toDollars(bill.discount),
        tax_amount: toDollars(bill.tax),
        tip_amount: toDollars(bill.tip),
        total_amount: toDollars(bill.total),
        store_credit_earned: toDollars(earned),
        store_credit_used: toDollars(bill.usedStoreCredit),
        order_note: order.note,
        delivery_fee: { amount: toDollars(bill.quotedDeliveryFee?.amount ?? 0) },
        shipping_option: { amount: bill.chosenShipping?.amount ?? 0 },
        price_descriptors: bill.lines,
      },
      user: {
        id: customer.id,
        name: customer.name,
        phone: textOf(call.recordValue('customer').phone_number) || customer.phone,
        delivery_address: { full_address: fullAddress(call) },
      },
      customer_user: customerRecord(customer),
    }
  },

  getOrderHistory: call =>
    call.selectPage(call.customer.orders.get(call.pathValue('merchant_id')) ?? []),
}

/**
 * Delivery and pick-up differ only in which of the store's opening hours they read. The windows
 * and the check for "Now" use the same clock, that of the call.
 */
function getOfferedTimes(
  call: BackendCall,
  kind: 'business_hours' | 'delivery_hours',
): OfferedTime[] {
  const hours = call.database.getStore(call.text('merchant_id'))[kind]
  const windows = getOneHourWindows(hours, call.now)
  // "Now" is offered only while the store is open, and it stands before the windows.
  return isOpen(hours, call.now) ? ['Now', ...windows] : windows
}

function parseOrderAndCalculateBill(call: BackendCall) {
  const order = parseOrder(call.database, call.recordValue('order'))
  // Read from the session, where the customer may be missing: a visitor who has not signed in gets
  // a total without store credit.
  const credit = call.session.customer?.storeCredits.get(order.store.id) ?? 0
  const address = recordOf(call.recordValue('customer').address)
  return { order, bill: calculateBill(order, address, credit, call.now) }
}

/**
 * Refuses an order that lacks a whole address or a shipping method, or is too small to be delivered.
 * Requests that only ask for the total skip these checks.
 */
function refuseUndeliverable(
  call: BackendCall,
  order: Order,
  { quotedDeliveryFee, chosenShipping }: Bill,
): void {
  const address = recordOf(call.recordValue('customer').address)
  // An empty string counts as missing, just like an absent field.
  const missing = ['street_address', 'city', 'state', 'zipcode'].some(name => !address[name])
  // Every way but pick-up needs all four parts of the address.
  if (order.offerType !== 'pick_up' && missing) {
    throw new Refusal(API_ERROR.missingParameter, 'Please give the whole address.')
  }
  if (order.offerType === 'shipping' && !chosenShipping) {
    throw new Refusal(API_ERROR.missingParameter, 'Please select a shipping method.')
  }
  // A fee stops the order only if it is above zero, is not forced and was not agreed to. A fee of
  // 500 without consent is refused, while a fee of 0 passes.
  const isFeeRefused =
    quotedDeliveryFee?.amount && !quotedDeliveryFee.force_delivery_fee && !order.acceptsDeliveryFee
  // A quote with prevent_sale stops the order even if the shopper agrees to pay the fee.
  if (quotedDeliveryFee?.prevent_sale || isFeeRefused) {
    throw new Refusal(API_ERROR.deliveryMinimumNotReached, quotedDeliveryFee.reason)
  }
}

/**
 * Pays with the shopper's stored card (a token), or with a card for this order only (a nonce). No card is
 * really charged, but some test cards are refused.
 */
function pay(call: BackendCall): void {
  const method = recordOf(call.recordValue('customer').payment_method)
  // A nonce wins over a stored card. The card that comes back is not needed, so `void` drops it.
  if (method.nonce) return void cardFromNonce(textOf(method.nonce), call.now)
  chargeCard(call, textOf(method.payment_method_token ?? method.token))
}

function fullAddress(call: BackendCall): string {
  const address = recordOf(call.recordValue('customer').address)
  // A ready-made full_address wins over the separate parts. Without it and without a street, the
  // result is empty, even if the city is known.
  const { street_address, city, state, zipcode, full_address } = address
  if (full_address) return textOf(full_address)
  return street_address ? `${street_address}, ${city}, ${state} ${zipcode}` : ''
}

/**
 * orderHistoryRecord looks names up here by order type, so a new type needs an entry too.
 */
const offerTypeNames = {
  pick_up: 'pick up',
  delivery: 'delivery',
  shipping: 'shipping',
  scheduled: 'scheduled delivery',
}

function orderHistoryRecord(
  call: BackendCall,
  order: Order,
  bill: Bill,
  id: string,
): HistoryOrderRecord {
  // A delivery with a time window is filed as "scheduled". A pick-up with a window keeps its type.
  const scheduled = order.offerType === 'delivery' && order.timeWindow
  const type = scheduled ? 'scheduled' : order.offerType
  return {
    id,
    short_id: id.slice(0, 8).toUpperCase(),
    type,
    pretty_type: offerTypeNames[type],
    created_at: call.now.toISOString(),
    subtotal_amount: toDollars(bill.subtotal - bill.discount),
    tax_amount: toDollars(bill.tax),
    tip_amount: toDollars(bill.tip),
    total_amount: toDollars(bill.total),
    shipping_information: {
      tracking_numbers: order.offerType === 'shipping' ? [`TF${parseInt(id, 16)}`] : [],
    },
    single_product_orders: order.lines.map(line =>
      orderHistoryLine(call.database, line, call.customer),
    ),
  }
}

/** A line of a past order. The product's `options` are only the one that the shopper bought. */
export function orderHistoryLine(
  database: Database,
  { product, option, quantity, priceWithAddOns }: Omit<OrderLine, 'addOns' | 'shownOptionPrice'>,
  customer: Customer,
) {
  // Built for the one store that sold the option, with the option's id passed along.
  const record = productRecordAtStores(database, product, [option.storeId], customer, option.id)
  // Stays undefined if the record has no merchant or no options.
  const bought = record.merchants?.[0]?.product_options?.filter(
    ({ option_id }) => option_id === option.id,
  )
  // The price is for one unit with its add-ons, not for the whole line: three units at 1999 cents
  // give a quantity of 3 and a price of 19.99.
  return { product: { ...record, options: bought }, quantity, price: toDollars(priceWithAddOns) }
}
