import { type ApiResult, isNotFound, succeeded } from '../../client/api-result'
import type { BackendCalls } from '../../client/create-calls-from-table'
import type { corporateOrders } from '../../client/operations/without-cart'
import type { CorporateOrderCart, CorporateOrderRecord } from '../../client/records/corporate-order'
import type { PriceDescriptor } from '../../client/records/order'
import { browserStorage } from '../../tools/browser-storage'
import { formatMoney } from '../../tools/money'
import type { CorporateCartContent } from '../corporate-cart-content'
import { CorporateOrderModel } from '../corporate-order'
import { createRefusal } from '../last-order-texts'
import type { PurchaseApi } from './purchase-api'

type CorporateOrderCalls = Pick<BackendCalls<typeof corporateOrders>, 'get' | 'placeOrder'>

/**
 * The gifts of a company: what each recipient gets, and who the recipients are.
 *
 * Don't rename these fields: their names are part of the digest by which the device recognises a second try of
 * an unanswered order.
 */
export interface GiftsSelection {
  cart: CorporateOrderCart
  /** The price in dollars of one recipient's gift. */
  worth: number
  /** A digest of the list of recipients. If it has changed, the shopper sees the new list before ordering. */
  recipientsDigest: string
}

export function toGiftsSelection(
  cart: CorporateCartContent,
  order: CorporateOrderModel,
): GiftsSelection {
  return {
    cart: cart.constructCorporateOrdersCart,
    worth: cart.giftPrice,
    recipientsDigest: order.recipientsDigest,
  }
}

/**
 * The backend calls with which a company orders gifts for many recipients. The backend has the order, with its
 * list of recipients, before the company places it.
 */
export class CompanyGiftsPurchaseApi implements PurchaseApi<GiftsSelection, CorporateOrderRecord> {
  readonly itemKey: string
  readonly priceChangedText =
    'The price or the list of recipients has changed. Please look at them again before you place the order.'
  /** The storage key of the last order's id. */
  private readonly lastOrderKey: string

  constructor(
    private readonly calls: CorporateOrderCalls,
    private readonly merchantId: string,
    customerId: string,
    /** The order as the backend last sent it. */
    public order: CorporateOrderModel,
  ) {
    this.itemKey = `${merchantId} corporate_order`
    this.lastOrderKey = `${this.itemKey} ${customerId}`
  }

  /**
   * With `mustReload`, the list of recipients is loaded again, because a colleague of the shopper may have
   * changed it.
   */
  async loadPrices({ worth }: GiftsSelection, mustReload = false) {
    if (!mustReload) return { result: 0, data: getBill(this.order, worth) }
    const answer = await this.calls.get(this.merchantId, this.order.id)
    if (!succeeded(answer) || !answer.data) return { ...answer, data: undefined }
    this.order = new CorporateOrderModel(answer.data)
    if (this.order.isPlaced)
      return { ...createRefusal('This order has been placed already.'), data: undefined }
    return { result: 0, data: getBill(this.order, worth) }
  }

  async placeOrder({ cart }: GiftsSelection): Promise<ApiResult<CorporateOrderRecord>> {
    const { id } = this.order
    browserStorage.store(this.lastOrderKey, id)
    const answer = await this.calls.placeOrder(this.merchantId, id, cart)
    if (succeeded(answer) && answer.data) this.order = new CorporateOrderModel(answer.data)
    return answer
  }

  /**
   * Checks the current order and the last order that this device sent, and returns those that the store has
   * accepted. After a reload of the page, the current order may be a new one.
   */
  async findPlacedOrders(): Promise<CorporateOrderRecord[] | undefined> {
    const ids = new Set([this.order.id, browserStorage.fetch(this.lastOrderKey) ?? this.order.id])
    const answers = await Promise.all([...ids].map(id => this.calls.get(this.merchantId, id)))
    if (!answers.every(answer => succeeded(answer) || isNotFound(answer))) return undefined
    const orders = answers.flatMap(({ data }) => data ?? [])
    return orders.filter(order => new CorporateOrderModel(order).isPlaced)
  }
}

function getBill(order: CorporateOrderModel, worth: number) {
  const total = order.calculateTotalWithRecipients(worth)
  const rows: PriceDescriptor[] = [
    { key: order.recipientsDigest, title: 'Recipients', value: String(order.recipientsCount) },
    { key: 'total_amount', title: 'Price: ', value: formatMoney(total) },
  ]
  return { payment_details: { price_descriptors: rows } }
}
