import { tracker } from '../../../bridge/analytics/analytics-dispatcher'
import type { EventRecord } from '../../../client/records/event'
import type { SentOrderRecord } from '../../../client/records/item-order'
import { backend, createSeller, dataUnlessRefused } from './backend'
import type { Sale, SaleKind } from './sale'

const MAX_TICKETS = 30

export const tickets: SaleKind = {
  missingText: 'Event does not exist',
  missingError: 'No events with that id',
  questions: () => ({ credit_card: 'Choose payment method' }),
  async find(merchantId, id) {
    const answer = await dataUnlessRefused(backend.giftCardsAndEvents.getEvent(merchantId, id))
    return answer?.event && ticketSale(merchantId, answer.event)
  },
}

function ticketSale(merchantId: string, event: EventRecord): Sale {
  const { id, title = '', loose_reference } = event
  const { enable, ticket_price: price, available_tickets } = event.event_tickets_config ?? {}
  const selection = (item_quantity = 1) => [
    { item_type: 'event_ticket' as const, item_id: id, item_quantity },
  ]
  const count = Math.min(MAX_TICKETS, available_tickets ?? 1)
  return {
    item: { icon: 'ticket', title },
    options: { quantities: Array.from({ length: count }, (_, index) => index + 1) },
    validAnswers: ({ eventTickets = 1 }) => ({ eventTickets }),
    closedText: whyClosed(title, count, enable),
    salesApi: createSeller(merchantId, selection(), loose_reference),
    selection: ({ eventTickets }) => selection(eventTickets),
    trackBeginCheckout: () => tracker().beginEventCheckout({ id, title, price }),
    trackPurchase({ payment_details }: SentOrderRecord) {
      tracker().eventPurchase({ id }, payment_details?.total_amount?.units)
    },
  }
}

function whyClosed(title: string, left: number, hasTickets = true): Sale['closedText'] {
  if (!hasTickets) return ['There are no tickets for ', title, '']
  return left < 1 ? ['', title, ' is sold out'] : undefined
}
