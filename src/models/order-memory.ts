/*
 * What happens to an order whose answer gets lost
 *
 * Ada taps "Place Order" for two bottles of Barbera, and the connection breaks before the store answers. The store may
 * have the order, or not. It must neither get lost nor be placed twice. So there are these rules:
 *
 * 1. Before the order is sent, Ada's device stores it as an *unanswered order*: its lines, "2 barbera", and the ids of
 *    the newest orders in her order history, here A and B.
 * 2. If the store doesn't answer, the page looks in the history for an order with the same lines that is neither A nor
 *    B. If it finds order C, this is the unanswered one, and Ada sees its confirmation.
 * 3. If the history has no such order, the order stays unanswered, also after a reload. "Place Order" then sends nothing,
 *    and only looks into the history again. Another order is sent only if Ada taps "Order again". (After an hour, the
 *    unanswered order is forgotten once the history shows that the store has never got it.)
 * 4. Ada may have changed her cart to three bottles before C is found. C is then not what she is ordering now. So she
 *    first reads that the store has C, and nothing is sent. If she wants the three bottles as well, she taps "Order
 *    again".
 * 5. Only one tab at a time sends an order or looks for one. If Ada has just ordered in another tab, the next order of
 *    this tab is refused once, because the bottles in its cart may be those that she has just bought.
 *
 * Tickets, gift cards and club memberships are bought one by one, without a cart. The rules are the same, but the page
 * looks into the list of Ada's tickets or memberships. (There is no list of gift cards, so an unanswered one isn't
 * looked for.) "Order again" stands in place of the usual button, but only for a day.
 */

import type { HistoryOrderRecord, OrderRecord, PriceDescriptor } from '../client/records/order'
import type { ProductModifier } from '../client/records/product'
import type { OfferType } from '../client/records/search'
import { browserStorage } from '../tools/browser-storage'
import { sameContent } from '../tools/same-content'

/**
 * What an order's confirmation shows and the order history doesn't have. It is stored on the device, in case
 * another page has to show the confirmation. On a shared device other people could read it. So it has only
 * the id of the address, not the address itself, and none of the shopper's notes.
 */
export interface ConfirmationDetails {
  /** How the order reaches the shopper: by pick-up, delivery or shipping. */
  offerType: OfferType
  promoCode: string
  /** The time of the pick-up or delivery, as a timestamp in ms; missing for an order as soon as possible. */
  due?: number
  addressId?: string
  bill: PriceDescriptor[]
  /** For each size or vintage in the order, by its id: the price of one bottle, and its add-ons. */
  units: Record<string, { price: number; addOns?: ProductModifier[] }>
}

/**
 * An order that was sent and has no answer yet. Devices store this record, so its fields must keep their names: after
 * an update, the new build reads what the old one has stored.
 */
export interface UnansweredOrder {
  /** A digest of the whole order. If the shopper places the same order again, its digest is the same. */
  mark: string
  /** Quantity and product id of each line, like "2 vellorotta-barbera". */
  lines: string[]
  /**
   * Ids of the newest orders in the history before this one was sent. Missing if the history could not be loaded: then
   * the unanswered order can't be told from older ones, and isn't looked for.
   */
  before?: string[]
  /** In ms, by this device's clock. */
  sentAt: number
  /**
   * Whether the shopper, while ordering something else, has read that the store has this order (rule 4).
   */
  isKnown?: boolean
  /** Details for the confirmation, in case another page has to show it. */
  kept?: ConfirmationDetails
}

/**
 * What the device stores for one shopper and one store, or for one shopper and one item that is sold without a cart.
 */
interface StoredOrderMemory {
  /** The unanswered order, if there is one. */
  open?: UnansweredOrder
  /** Ids of the orders that were confirmed to the shopper, the newest first. */
  told: string[]
}

const MAX_CONFIRMED_IDS = 20
/** In ms: hardly any device's clock is wrong by more than a day. */
const MAX_CLOCK_ERROR_MS = 24 * 60 * 60_000

/**
 * What this device has stored about a shopper's last orders at one store, or about their last order of one item that is
 * sold without a cart. All tabs share it.
 */
export class OrderMemory {
  /** The name of this record in the browser's storage, and of the lock that a tab holds while it orders. */
  readonly key: string

  constructor(
    customerId: string,
    /** The store's id, or the item's key. */
    readonly storeOrItem: string,
  ) {
    this.key = `order ${customerId} ${storeOrItem}`
  }

  get unansweredOrder(): UnansweredOrder | undefined {
    return this.read().open
  }

  set unansweredOrder(order: UnansweredOrder | undefined) {
    this.write({ ...this.read(), open: order })
  }

  /** The last order that was confirmed to the shopper, in any tab. */
  get lastConfirmedId(): string | undefined {
    return this.read().told[0]
  }

  /**
   * Ends the unanswered order. Call this when the shopper has seen its confirmation or, for a single item, has read
   * that the store has it. If the store has received the order twice, `ids` has both ids.
   */
  markShownToShopper(ids: string[]): void {
    this.write({ told: [...ids, ...this.read().told].slice(0, MAX_CONFIRMED_IDS) })
  }

  /** Whether the history shows that the store never got the unanswered order. */
  isUnansweredOrderMissing(history: readonly HistoryOrderRecord[]): boolean {
    const { before, sentAt = 0 } = this.unansweredOrder ?? {}
    const { otherOrderIds } = this
    // Without `before`, the ids of earlier orders are unknown. Then these orders are recognised by their date.
    const isOld = ({ created_at = '' }: HistoryOrderRecord) =>
      Date.parse(created_at) < sentAt - MAX_CLOCK_ERROR_MS
    return history.every(order => otherOrderIds.has(order.id) || (!before && isOld(order)))
  }

  /** Ids of orders that can't be the unanswered one, because they are older or were confirmed to the shopper. */
  private get otherOrderIds(): Set<string> {
    const { open, told } = this.read()
    return new Set([...(open?.before ?? []), ...told])
  }

  /**
   * Finds the unanswered order in the history by its products. Returns several entries if the store has the
   * order more than once.
   *
   * Orders that the history had before are left out, because the shopper may have bought the same last week. The ids
   * tell which ones these are. Dates would be too inexact, because the device's clock may be wrong.
   */
  findUnansweredOrder<Order extends Pick<HistoryOrderRecord, 'id' | 'single_product_orders'>>(
    history: readonly Order[] = [],
  ): Order[] {
    const { unansweredOrder } = this
    if (!unansweredOrder?.before) return []
    const { otherOrderIds } = this
    return history.filter(({ id, single_product_orders }) => {
      // An order of tickets lists no products, and a product of an old order may have been deleted.
      const bought = (single_product_orders ?? []).map(({ product, quantity }) =>
        lineText(quantity, product?.id),
      )
      return !otherOrderIds.has(id) && sameContent(bought.sort(), unansweredOrder.lines)
    })
  }

  private read(): StoredOrderMemory {
    return { told: [], ...browserStorage.fetchRecord<StoredOrderMemory>(this.key) }
  }

  private write(remembered: StoredOrderMemory): void {
    browserStorage.store(this.key, JSON.stringify(remembered))
  }
}

/** Describes each line of an order, like "2 vellorotta-barbera". */
export function toLineTexts({ products }: OrderRecord): string[] {
  return products.map(({ product }) => lineText(product.quantity, product.product_id)).sort()
}

function lineText(quantity: number, productId?: string): string {
  return `${quantity} ${productId}`
}
