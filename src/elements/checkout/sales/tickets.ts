/*
 * Sells tickets for one event. `findItem` fetches the event and hands it to `ticketsForSale`,
 * which turns its ticket settings into the quantities on offer, a reason when nothing can be
 * bought, and the calls for purchase and analytics. The local `selection` builds the order lines
 * both for the purchase API and for the shopper's answer, so the two keep one shape.
 */
import { tracker } from '../../../bridge/analytics/analytics-dispatcher'
import type { EventRecord } from '../../../client/records/event'
import type { SentOrderRecord } from '../../../client/records/item-order'
import { backend, createPurchaseApi, dataUnlessRefused } from './backend'
import type { CheckoutVariant, ItemForSale } from './item-for-sale'

const MAX_TICKETS = 30

export const ticketsCheckout: CheckoutVariant = {
  notFoundText: 'Event does not exist',
  notFoundAnalyticsText: 'No events with that id',
  getStepQuestions: () => ({ credit_card: 'Choose payment method' }),
  async findItem(merchantId, id) {
    const answer = await dataUnlessRefused(backend.giftCardsAndEvents.getEvent(merchantId, id))
    // Without an answer or an event the empty value is passed on, so `ticketsForSale` can rely on
    // having a record.
    return answer?.event && ticketsForSale(merchantId, answer.event)
  },
}

function ticketsForSale(merchantId: string, event: EventRecord): ItemForSale {
  const { id, title = '', loose_reference } = event
  // An event without a ticket config leaves these undefined. It then counts as having tickets,
  // with a single one on offer.
  const { enable, ticket_price: price, available_tickets } = event.event_tickets_config ?? {}
  const selection = (item_quantity = 1) => [
    { item_type: 'event_ticket' as const, item_id: id, item_quantity },
  ]
  // With 45 tickets left the count is 30 and the quantities run from 1 to 30. With 0 left the list
  // is empty and the same count makes `getUnavailableText` say that the event is sold out.
  const count = Math.min(MAX_TICKETS, available_tickets ?? 1)
  return {
    summary: { icon: 'ticket', title },
    options: { quantities: Array.from({ length: count }, (_, index) => index + 1) },
    getValidAnswers: ({ eventTickets = 1 }) => ({ eventTickets }),
    whyUnavailable: getUnavailableText(title, count, enable),
    purchaseApi: createPurchaseApi(merchantId, selection(), loose_reference),
    toSelection: ({ eventTickets }) => selection(eventTickets),
    trackBeginCheckout: () => tracker().beginEventCheckout({ id, title, price }),
    trackPurchase({ payment_details }: SentOrderRecord) {
      tracker().eventPurchase({ id }, payment_details?.total_amount?.units)
    },
  }
}

/**
 * Undefined means that tickets can be bought. The switch is checked before the count, so an event
 * with tickets turned off is never called sold out.
 */
function getUnavailableText(
  title: string,
  ticketsLeft: number,
  hasTickets = true,
): ItemForSale['whyUnavailable'] {
  if (!hasTickets) return ['There are no tickets for ', title, '']
  return ticketsLeft < 1 ? ['', title, ' is sold out'] : undefined
}
