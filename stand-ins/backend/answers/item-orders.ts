/*
 * Previews, places and lists orders of tickets and gift cards. Preview and placement both turn the
 * request into checked items with itemsOf and price them with billOf, so they apply the same
 * rules. Placing an order also needs a stored card, takes the tickets from the event and files the
 * order with the customer. Item prices are in cents until billOf turns the sums into text.
 */
import { API_ERROR } from '../../../src/client/api-result'
import type { SentOrderRecord } from '../../../src/client/records/item-order'
import type { Call, Handlers } from '../call'
import { cents, priceText, share } from '../money'
import { listOf, numberOf, type Parameters, recordOf, textOf } from '../parameters'
import { Refusal } from '../refusal'
import { giftCards } from '../shop/gift-cards'
import { TAX_PERCENT } from '../shop/stores'
import { found } from '../state/shop'

/** Tickets and gift cards, which are bought without a cart. */
export const payments: Handlers['payments'] = {
  previewOrder: call => ({ payment_details: { price_descriptors: billOf(itemsOf(call)) } }),

  placeOrder: call => {
    const { cards, itemOrders } = call.customer
    // The card is looked up before any ticket is taken or any order is stored.
    const card = found(
      cards.find(
        ({ payment_method_token }) => payment_method_token === call.text('payment_method_id'),
      ),
      'card',
    )
    // All items are checked here before the loop below changes anything, so a bad second item does
    // not leave the first one half sold.
    const items = itemsOf(call)
    const order: SentOrderRecord = {
      id: crypto.randomUUID(),
      receiver: { node_id: storeOf(call) },
      order_items: items.map(({ quantity, description }) => ({
        number_of_units: quantity,
        description,
      })),
      payment_method: { info: card.info },
      payment_details: { price_descriptors: billOf(items) },
    }
    for (const { reference, tickets, quantity } of items) {
      // This is the same tickets object that itemOf got from the event, not a copy made here.
      if (tickets) tickets.left -= quantity
      // An order is filed once per item, under that item's reference, so getSentOrders can find it
      // by each of them. The newest comes first.
      itemOrders.unshift({ reference, order })
    }
    return order
  },

  getSentOrders: call =>
    call.customer.itemOrders
      .filter(({ reference }) => reference === call.text('item_reference'))
      .map(({ order }) => order),
}

/**
 * The price is for one unit, in cents. Only event tickets set `tickets`.
 */
interface Item {
  description: string
  reference: string
  quantity: number
  price: number
  taxed: boolean
  tickets?: { left: number }
}

function itemsOf(call: Call): Item[] {
  // The result is not used here; the call makes previews check the receiver too.
  storeOf(call)
  const items = listOf(call.parameters.order_items).map(item => itemOf(call, recordOf(item)))
  if (items.length) return items
  throw new Refusal(API_ERROR.missingParameter, 'There is nothing in this order.')
}

function itemOf(call: Call, item: Parameters): Item {
  const id = textOf(item.item_id)
  // Rounds and then raises to at least one: 2.4 becomes 2, and 0 or -3 becomes 1.
  const quantity = Math.max(1, Math.round(numberOf(item.item_quantity, 1)))
  if (item.item_type === 'event_ticket') {
    const { title, tickets } = call.shop.event(id)
    if (!tickets || tickets.left < quantity) {
      const left = tickets?.left
        ? `Only ${tickets.left} tickets are left.`
        : 'There are no tickets.'
      throw new Refusal(API_ERROR.invalidTransaction, left)
    }
    const price = cents(tickets.price)
    return { description: title, reference: `event-${id}`, quantity, price, taxed: true, tickets }
  }
  const card = found(
    giftCards.find(offer => offer.id === id),
    'gift card',
  )
  // A card with a fixed price ignores the price that was sent.
  const price = card.price ?? numberOf(item.item_price)
  // A missing limit falls back to the price itself and so always passes. With limits of 25 and
  // 500, a price of 20 is refused and 25 is accepted.
  const { min_price = price, max_price = price } = card
  if (price < min_price || price > max_price) {
    throw new Refusal(API_ERROR.invalidParameter, `Please choose $${min_price} to $${max_price}.`)
  }
  return {
    description: `Gift card of ${priceText(cents(card.credit ?? price))}`,
    reference: id,
    quantity,
    price: cents(price),
    taxed: false,
  }
}

function billOf(items: Item[]) {
  const sum = (chosen: Item[]) =>
    chosen.reduce((total, { price, quantity }) => total + price * quantity, 0)
  const subtotal = sum(items)
  // Tax is worked out once, on the sum of the taxed items. Two tickets at 2500 and a gift card at
  // 5000 give a subtotal of 10000, but only 5000 is taxed.
  const tax = share(sum(items.filter(({ taxed }) => taxed)), TAX_PERCENT)
  return [
    { key: 'subtotal_amount', title: 'Subtotal', value: priceText(subtotal) },
    { key: 'tax_amount', title: 'Tax', value: priceText(tax) },
    { key: 'total_amount', title: 'Total', value: priceText(subtotal + tax) },
  ]
}

/** Paid to "<store>_merchant". */
function storeOf(call: Call): string {
  // Only an ending is cut off: "hill_merchant" becomes "hill".
  return call.shop.store(call.needed('payment_receiver').replace(/_merchant$/, '')).id
}
