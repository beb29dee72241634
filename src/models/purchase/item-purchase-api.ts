import type { OrderItemRecord, SentOrderRecord } from '../../client/records/item-order'
import type { TicketAndGiftCardCalls } from '../../client/ticket-and-gift-card-calls'
import type { CustomerOrNull } from '../customer-store'
import type { PaymentMethod } from '../payment-method'
import type { PurchaseApi } from './purchase-api'

const MAX_TICKETS = 25

/**
 * Creates the backend calls that sell tickets for an event, or a gift card. `reference` is the event's
 * `loose_reference`, by which the shopper's earlier orders of its tickets are found. Earlier orders of gift
 * cards can't be found.
 */
export function createTicketOrGiftCardApi(
  payments: TicketAndGiftCardCalls,
  merchantId: string,
  [item]: readonly OrderItemRecord[],
  reference?: string,
): PurchaseApi<readonly OrderItemRecord[], SentOrderRecord> {
  return {
    itemKey: `${merchantId} ${item?.item_type} ${item?.item_id}`,
    loadPrices: items => payments.previewOrder(merchantId, items.map(withoutDescription)),
    // The recipient of a gift card doesn't change its price.
    getPriceRelevantPart: items =>
      items.map(({ item_metadata, item_description, ...item }) => item),
    placeOrder: (items, { card = '' }) =>
      payments.placeOrder(merchantId, card, items.map(withoutDescription)),
    findPlacedOrders: reference ? () => payments.getSentOrders(merchantId, reference) : undefined,
    matchesSelection: ({ order_items }, items) =>
      !order_items || countOrderedUnits(order_items) === getTotalQuantity(items),
  }
}

/** The backend doesn't get the description, which is only shown to the shopper. */
function withoutDescription({ item_description, ...item }: OrderItemRecord): OrderItemRecord {
  return item
}

function countOrderedUnits(lines: NonNullable<SentOrderRecord['order_items']>): number {
  return lines.reduce((sum, line) => sum + Number(line?.number_of_units ?? 0), 0)
}

function getTotalQuantity(items: readonly OrderItemRecord[]): number {
  return items.reduce((sum, { item_quantity }) => sum + item_quantity, 0)
}

/** The quantities that the shopper can choose. A gift card is for one person, so there is only 1. */
export function quantityChoices([first]: readonly OrderItemRecord[]): number[] {
  const maxQuantity = first?.item_type === 'gift_card' ? 1 : MAX_TICKETS
  return Array.from({ length: maxQuantity }, (_, index) => index + 1)
}

/** The stored card that the shopper has chosen to pay with, or else the default card. */
export function getPaymentCard(customer: CustomerOrNull | undefined): PaymentMethod | undefined {
  const { creditCards = [], cardChoice } = customer ?? {}
  const { val } = cardChoice ?? {}
  return (
    (val && creditCards.find(({ token }) => token === val)) ||
    creditCards.find(card => card.default) ||
    undefined
  )
}
