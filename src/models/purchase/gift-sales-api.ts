import { API_ERROR, type ApiResult, apiCodeMatch, succeeded } from '../../client/api-result'
import type { BackendCalls } from '../../client/bind-operations'
import type { corporateOrders } from '../../client/operations/without-cart'
import type { CorporateOrderCart, CorporateOrderRecord } from '../../client/records/corporate-order'
import type { PriceDescriptor } from '../../client/records/order'
import { money } from '../../tools/money'
import { ownStorage } from '../../tools/own-storage'
import type { CorporateCartContent } from '../corporate-cart-content'
import { CorporateOrderModel } from '../corporate-order'
import { refusal } from '../last-order-texts'
import type { SalesApi } from './sales-api'

type Calls = Pick<BackendCalls<typeof corporateOrders>, 'get' | 'placeOrder'>

/**
 * What each recipient gets, and a digest of all recipients. Devices store a digest of these fields: if one
 * is renamed, open orders aren't recognised after an update.
 */
export interface GiftsSelection {
  cart: CorporateOrderCart
  /** The price in dollars of one recipient's gift. */
  worth: number
  /** See `CorporateOrderModel.recipientsDigest`: a changed list has to be shown again before the order. */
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
 * Sells a company's gifts for many recipients. The store already has the list of recipients, as an order
 * that isn't placed yet.
 */
export class GiftSalesApi implements SalesApi<GiftsSelection, CorporateOrderRecord> {
  readonly storageKey: string
  readonly priceChangedText =
    'The price or the list of recipients has changed. Please look at them again before you place the order.'
  /** The storage key of the last order's id. */
  private readonly lastOrderKey: string

  constructor(
    private readonly calls: Calls,
    private readonly merchantId: string,
    customerId: string,
    /** The order as the store answered last. */
    public order: CorporateOrderModel,
  ) {
    this.storageKey = `${merchantId} corporate_order`
    this.lastOrderKey = `${this.storageKey} ${customerId}`
  }

  async loadPrices({ worth }: GiftsSelection, anew = false) {
    if (!anew) return { result: 0, data: getBill(this.order, worth) }
    const answer = await this.calls.get(this.merchantId, this.order.id)
    if (!succeeded(answer) || !answer.data) return { ...answer, data: undefined }
    this.order = new CorporateOrderModel(answer.data)
    if (this.order.isPlaced)
      return { ...refusal('This order has been placed already.'), data: undefined }
    return { result: 0, data: getBill(this.order, worth) }
  }

  async placeOrder({ cart }: GiftsSelection): Promise<ApiResult<CorporateOrderRecord>> {
    const { id } = this.order
    ownStorage.store(this.lastOrderKey, id)
    const answer = await this.calls.placeOrder(this.merchantId, id, cart)
    if (succeeded(answer) && answer.data) this.order = new CorporateOrderModel(answer.data)
    return answer
  }

  /** After a reload `order` may be a new one, but the last order that was sent has to be found, too. */
  async findPlacedOrders(): Promise<CorporateOrderRecord[] | undefined> {
    const ids = new Set([this.order.id, ownStorage.fetch(this.lastOrderKey) ?? this.order.id])
    const answers = await Promise.all([...ids].map(id => this.calls.get(this.merchantId, id)))
    if (!answers.every(answer => succeeded(answer) || isGone(answer))) return undefined
    const orders = answers.flatMap(({ data }) => data ?? [])
    return orders.filter(order => new CorporateOrderModel(order).isPlaced)
  }
}

function isGone({ result }: ApiResult): boolean {
  return apiCodeMatch(result, API_ERROR.mongoDocumentNotFoundError)
}

function getBill(order: CorporateOrderModel, worth: number) {
  const total = order.calculateTotalWithRecipients(worth)
  const rows: PriceDescriptor[] = [
    { key: order.recipientsDigest, title: 'Recipients', value: String(order.recipientsCount) },
    { key: 'total_amount', title: 'Price: ', value: money(total) },
  ]
  return { payment_details: { price_descriptors: rows } }
}
