import type { HistoryOrderRecord, OrderRecord, PriceDescriptor } from '../client/records/order'
import type { ProductModifier } from '../client/records/product'
import type { OfferType } from '../client/records/search'
import { ownStorage } from '../tools/own-storage'
import { sameContent } from '../tools/same-content'

/**
 * What a later page has to tell of an order and no history says. Of an address only its id is kept, and
 * nothing of what she has written: on a shared device that would be anybody's to read.
 */
export interface ConfirmationDetails {
  offerType: OfferType
  promoCode: string
  /** In milliseconds; missing, when it is for as soon as possible. */
  due?: number
  addressId?: string
  bill: PriceDescriptor[]
  /** What one unit costs, and what was added to it, by the id of its option. */
  units: Record<string, { price: number; addOns?: ProductModifier[] }>
}

/** An order that was sent and has no answer yet. The store may have it, or not. */
export interface OpenOrder {
  /** By which the very same order is known again. */
  mark: string
  /** As in "2 vellorotta-barbera". */
  lines: string[]
  /** The newest orders that the store had before; missing when the history did not say. */
  before?: string[]
  /** On this device's clock. */
  sentAt: number
  /** The shopper has heard that the store has it, when she wanted another one. */
  isKnown?: boolean
  kept?: ConfirmationDetails
}

interface Remembered {
  open?: OpenOrder
  /** Orders whose answer the shopper has got, the last one first. */
  told: string[]
}

const TOLD_AT_MOST = 20
/** By so much hardly any device's clock is wrong, whatever its zone. */
const A_DAY = 24 * 60 * 60_000

/** What this device knows of a shopper's last orders at a store, also after a reload. */
export class OrderMemory {
  /** By which all tabs of the browser know it. */
  readonly key: string

  constructor(
    customerId: string,
    readonly merchantId: string,
  ) {
    this.key = `order ${customerId} ${merchantId}`
  }

  get openOrder(): OpenOrder | undefined {
    return this.read().open
  }

  set openOrder(open: OpenOrder | undefined) {
    this.write({ ...this.read(), open })
  }

  /** The last order whose answer she has got, in whichever tab. */
  get lastConfirmedId(): string | undefined {
    return this.read().told[0]
  }

  /** The shopper is told that the store has the open order, under these ids. */
  closeOpenOrder(ids: string[]): void {
    this.write({ told: [...ids, ...this.read().told].slice(0, TOLD_AT_MOST) })
  }

  /**
   * Whether the open order is surely none of these: each was there before it, or has been told. Only
   * where the history did not say what was there before does the clock have to tell.
   */
  isCertainlyNotIn(history: readonly HistoryOrderRecord[]): boolean {
    const { before, sentAt = 0 } = this.openOrder ?? {}
    const known = this.known
    const isOld = ({ created_at = '' }: HistoryOrderRecord) =>
      Date.parse(created_at) < sentAt - A_DAY
    return history.every(order => known.has(order.id) || (!before && isOld(order)))
  }

  private get known(): Set<string> {
    const { open, told } = this.read()
    return new Set([...(open?.before ?? []), ...told])
  }

  /**
   * The open order in the history, perhaps more than once. Only what was not there before can be it:
   * the shopper may have bought the same last week, and clocks are no help, because the device's may
   * be wrong.
   */
  findOpenOrder<Order extends Pick<HistoryOrderRecord, 'id' | 'single_product_orders'>>(
    history: readonly Order[] = [],
  ): Order[] {
    const { openOrder } = this
    if (!openOrder?.before) return []
    const known = this.known
    return history.filter(({ id, single_product_orders }) => {
      // A ticket lists no products, and one of an old order may be gone.
      const bought = (single_product_orders ?? []).map(({ product, quantity }) =>
        lineOf(quantity, product?.id),
      )
      return !known.has(id) && sameContent(bought.sort(), openOrder.lines)
    })
  }

  private read(): Remembered {
    return { told: [], ...ownStorage.fetchRecord<Remembered>(this.key) }
  }

  private write(remembered: Remembered): void {
    ownStorage.store(this.key, JSON.stringify(remembered))
  }
}

export function orderLineTexts({ products }: OrderRecord): string[] {
  return products.map(({ product }) => lineOf(product.quantity, product.product_id)).sort()
}

function lineOf(quantity: number, productId?: string): string {
  return `${quantity} ${productId}`
}
