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
  /** The price of one bottle and its add-ons, by the id of the bottle's option: its size or vintage. */
  units: Record<string, { price: number; addOns?: ProductModifier[] }>
}

/** An order that was sent and has no answer yet. The store may have it, or not. Stored on the device. */
export interface UnansweredOrder {
  /** A digest of the order, by which the same order is recognised when the shopper places it again. */
  mark: string
  /** Quantity and product id of each line, like "2 vellorotta-barbera". */
  lines: string[]
  /** Ids of the newest orders before this one; missing if the order history could not be loaded. */
  before?: string[]
  /** In ms, by this device's clock. */
  sentAt: number
  /** Whether the shopper was told that the store has this order. */
  isKnown?: boolean
  /** Details for the confirmation, in case another page has to show it. */
  kept?: ConfirmationDetails
}

/** The record that the device stores. */
interface StoredOrderMemory {
  /** The last order, if it has no answer yet. */
  open?: UnansweredOrder
  /** Ids of the orders that were confirmed to the shopper, the newest first. */
  told: string[]
}

const MAX_CONFIRMED_IDS = 20
/** In ms: hardly any device's clock is wrong by more than a day. */
const MAX_CLOCK_ERROR_MS = 24 * 60 * 60_000

/** What this device remembers of a shopper's last orders at a store, also after a reload. */
export class OrderMemory {
  /** Names the record in the storage, and the lock by which tabs know that one of them is ordering. */
  readonly key: string

  constructor(
    customerId: string,
    readonly merchantId: string,
  ) {
    this.key = `order ${customerId} ${merchantId}`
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
   * To call when the shopper is told that the store has the order: the order is no longer unanswered. There are
   * several `ids` if the store has the order more than once.
   */
  markConfirmed(ids: string[]): void {
    this.write({ told: [...ids, ...this.read().told].slice(0, MAX_CONFIRMED_IDS) })
  }

  /** Whether the history shows that the store never got the unanswered order. */
  isUnansweredOrderMissing(history: readonly HistoryOrderRecord[]): boolean {
    const { before, sentAt = 0 } = this.unansweredOrder ?? {}
    const { excludedOrderIds } = this
    // Without `before`, the ids of earlier orders are unknown. Then these orders are recognised by their date.
    const isOld = ({ created_at = '' }: HistoryOrderRecord) =>
      Date.parse(created_at) < sentAt - MAX_CLOCK_ERROR_MS
    return history.every(order => excludedOrderIds.has(order.id) || (!before && isOld(order)))
  }

  /** Orders that can't be the unanswered one: they are older, or were confirmed to the shopper. */
  private get excludedOrderIds(): Set<string> {
    const { open, told } = this.read()
    return new Set([...(open?.before ?? []), ...told])
  }

  /**
   * Finds the unanswered order in the history by its products. Returns several entries if the store has the
   * order more than once.
   *
   * Orders that the store listed before are left out, because the shopper may have bought the same last week.
   * Times aren't compared, because the device's clock may be wrong.
   */
  findUnansweredOrder<Order extends Pick<HistoryOrderRecord, 'id' | 'single_product_orders'>>(
    history: readonly Order[] = [],
  ): Order[] {
    const { unansweredOrder } = this
    if (!unansweredOrder?.before) return []
    const { excludedOrderIds } = this
    return history.filter(({ id, single_product_orders }) => {
      // An order of tickets lists no products, and a product of an old order may have been deleted.
      const bought = (single_product_orders ?? []).map(({ product, quantity }) =>
        lineText(quantity, product?.id),
      )
      return !excludedOrderIds.has(id) && sameContent(bought.sort(), unansweredOrder.lines)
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
