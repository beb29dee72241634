import type { ItemPayments } from '../../client/item-payments'
import type { OrderItemRecord, SentOrderRecord } from '../../client/records/item-order'
import type { KnownCustomer } from '../customer-store'
import type { PaymentMethod } from '../payment-method'
import type { Seller } from './seller'

const MOST_TICKETS = 25

/**
 * Sells tickets and gift cards. Tickets are found again by their event's `loose_reference`; gift cards
 * have none.
 */
export function itemSeller(
  payments: ItemPayments,
  merchantId: string,
  [item]: readonly OrderItemRecord[],
  reference?: string,
): Seller<readonly OrderItemRecord[], SentOrderRecord> {
  return {
    itemKey: `${merchantId} ${item?.item_type} ${item?.item_id}`,
    preview: items => payments.previewOrder(merchantId, items.map(asSent)),
    // For whom a gift card is, makes it no dearer.
    pricedPart: items => items.map(({ item_metadata, item_description, ...item }) => item),
    place: (items, { card = '' }) => payments.placeOrder(merchantId, card, items.map(asSent)),
    findOrders: reference ? () => payments.getSentOrders(merchantId, reference) : undefined,
    canBeOrderFor: ({ order_items }, items) =>
      !order_items || unitsIn(order_items) === quantityOf(items),
  }
}

/** The description is for the shopper alone. */
function asSent({ item_description, ...item }: OrderItemRecord): OrderItemRecord {
  return item
}

function unitsIn(lines: NonNullable<SentOrderRecord['order_items']>): number {
  return lines.reduce((sum, line) => sum + Number(line?.number_of_units ?? 0), 0)
}

function quantityOf(items: readonly OrderItemRecord[]): number {
  return items.reduce((sum, { item_quantity }) => sum + item_quantity, 0)
}

/** How many can be chosen. A gift card is for one person. */
export function quantityChoices([first]: readonly OrderItemRecord[]): number[] {
  const most = first?.item_type === 'gift_card' ? 1 : MOST_TICKETS
  return Array.from({ length: most }, (_, place) => place + 1)
}

/** The card that the shopper picked last, or else her default one. */
export function cardToPay(customer: KnownCustomer | undefined): PaymentMethod | undefined {
  const { creditCards = [], cardChoice } = customer ?? {}
  const { val } = cardChoice ?? {}
  return (
    (val && creditCards.find(({ token }) => token === val)) ||
    creditCards.find(card => card.default) ||
    undefined
  )
}
