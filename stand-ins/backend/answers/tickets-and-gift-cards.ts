import { API_ERROR } from '../../../src/client/api-result'
import type { SentOrderRecord } from '../../../src/client/records/item-order'
import type { BackendCall, Handlers } from '../call'
import { percentOf, priceText, toCents, toDollars } from '../money'
import { listOf, numberOf, type RequestParameters, recordOf, textOf } from '../parameters'
import { Refusal } from '../refusal'
import { TAX_PERCENT } from '../shop/stores'
import type { SentGiftCard } from '../state/customer'
import { requireFound } from '../state/database'
import { chargeCard } from './profile'

/** Answers the calls about tickets and gift cards, which shoppers buy without a cart. */
export const ticketAndGiftCardHandlers: Handlers['payments'] = {
  previewOrder: call => ({ payment_details: calculatePaymentDetails(parseItems(call)) }),

  placeOrder: call => {
    const { ticketAndGiftCardOrders } = call.customer
    const items = parseItems(call)
    const card = chargeCard(call, call.text('payment_method_id'))
    const order: SentOrderRecord = {
      id: crypto.randomUUID(),
      receiver: { node_id: requireStoreId(call) },
      order_items: items.map(({ quantity, description }) => ({
        number_of_units: quantity,
        description,
      })),
      payment_method: { info: card.info },
      payment_details: calculatePaymentDetails(items),
    }
    for (const { eventReference, ticketStock, quantity, gift } of items) {
      if (ticketStock) ticketStock.left -= quantity
      if (gift) call.database.giftCodes.set(gift.code, gift.worth)
      ticketAndGiftCardOrders.unshift({ eventReference, order, gift })
    }
    return order
  },

  // Returns the orders in which the shopper bought tickets of one event.
  getSentOrders: call =>
    call.customer.ticketAndGiftCardOrders
      .filter(({ eventReference }) => eventReference === call.text('item_reference'))
      .map(({ order }) => order),
}

/** A line of an order: tickets of one event, or gift cards of one kind. */
interface TicketsOrGiftCard {
  description: string
  /** Only for tickets: their event, such as "event-loire-tasting". */
  eventReference?: string
  quantity: number
  /** The price of one ticket or card, in cents. */
  price: number
  isTaxed: boolean
  /** Only for tickets: the number that the event has left. */
  ticketStock?: { left: number }
  /** Only for gift cards: the recipient, the code, and the worth in cents. */
  gift?: SentGiftCard & { worth: number }
}

function parseItems(call: BackendCall): TicketsOrGiftCard[] {
  requireStoreId(call)
  const items = listOf(call.parameters.order_items).map(item => parseItem(call, recordOf(item)))
  if (items.length) return items
  throw new Refusal(API_ERROR.missingParameter, 'There is nothing in this order.')
}

function parseItem(call: BackendCall, item: RequestParameters): TicketsOrGiftCard {
  const id = textOf(item.item_id)
  const quantity = Math.max(1, Math.round(numberOf(item.item_quantity, 1)))
  if (item.item_type === 'event_ticket') {
    const { title, tickets } = call.database.getEvent(id)
    if (!tickets || tickets.left < quantity) {
      const reason = tickets?.left
        ? `Only ${tickets.left} tickets are left.`
        : 'There are no tickets.'
      throw new Refusal(API_ERROR.invalidTransaction, reason)
    }
    const price = toCents(tickets.price)
    return {
      description: title,
      eventReference: `event-${id}`,
      quantity,
      price,
      isTaxed: true,
      ticketStock: tickets,
    }
  }
  const card = requireFound(
    call.database.giftCards.find(offer => offer.id === id),
    'gift card',
  )
  const price = card.price ?? numberOf(item.item_price)
  const { min_price = price, max_price = price } = card
  if (price < min_price || price > max_price) {
    throw new Refusal(API_ERROR.invalidParameter, `Please choose $${min_price} to $${max_price}.`)
  }
  const worth = toCents(card.credit ?? price)
  return {
    description: `Gift card of ${priceText(worth)}`,
    gift: createGiftCard(call, recordOf(item.item_metadata), worth),
    quantity,
    price: toCents(price),
    isTaxed: false,
  }
}

/**
 * A gift card without a recipient is sent to its buyer. The greeting for the recipient is in `notes`, but
 * in `note` if the order comes from a custom element.
 */
function createGiftCard(
  call: BackendCall,
  { to, email, notes, note }: RequestParameters,
  worth: number,
) {
  const { name = '', email: own = '' } = call.session.customer ?? {}
  return {
    code: `GIFT-${crypto.randomUUID().slice(0, 4)}`.toUpperCase(),
    recipientName: textOf(to) || name,
    email: textOf(email) || own,
    notes: textOf(notes ?? note),
    worth,
  }
}

function calculatePaymentDetails(items: TicketsOrGiftCard[]): SentOrderRecord['payment_details'] {
  const sum = (chosen: TicketsOrGiftCard[]) =>
    chosen.reduce((total, { price, quantity }) => total + price * quantity, 0)
  const subtotal = sum(items)
  const tax = percentOf(TAX_PERCENT, sum(items.filter(({ isTaxed }) => isTaxed)))
  const total = subtotal + tax
  return {
    price_descriptors: [
      { key: 'subtotal_amount', title: 'Subtotal', value: priceText(subtotal) },
      { key: 'tax_amount', title: 'Tax', value: priceText(tax) },
      { key: 'total_amount', title: 'Total', value: priceText(total) },
    ],
    total_amount: { units: toDollars(total) },
  }
}

/** The id of the store that is paid. The request contains it as "<id>_merchant". */
function requireStoreId(call: BackendCall): string {
  return call.database.getStore(call.requiredText('payment_receiver').replace(/_merchant$/, '')).id
}
