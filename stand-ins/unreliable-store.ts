import type { OrderExtra, OrderRecord } from '../src/client/records/order'
import type { RequestSettings } from '../src/client/send-request'
import { sumAmounts } from '../src/tools/sum-amounts'
import type { FakeClock } from './fake-clock'
import type { SeededRandom } from './seeded-random'

interface StoredOrder {
  id: string
  order: OrderRecord
  appearsInHistoryAtMs: number
}

interface RequestData {
  order: OrderRecord
  customer?: { address?: { id?: string } }
  limit?: number
  /** The ids of the products that a search wants. */
  ids?: string[]
}

const EXTRAS: OrderExtra[] = [
  { key: 'bag', display_name: 'Bag', required: true },
  { key: 'cold', display_name: 'Bring it cold' },
]
const FEES: Record<string, number> = { bag: 1, cold: 3, ground: 10, air: 25 }
const SHIPPING = ['ground', 'air'].map(code => ({ code, amount: FEES[code] }))
const OFFERED_TIMES = [
  { start: '2031-03-06T17:00:00', end: '2031-03-06T18:00:00' },
  { start: '2031-03-07T17:00:00', end: '2031-03-07T18:00:00' },
]
const STORE = {
  id: 'store',
  pickup: true,
  delivery: true,
  shipping: true,
  tip_config: { allow_delivery_tip: true, default_delivery_tip: 15 },
}

/**
 * A store with random faults: answers come late, get lost or refuse the request, and a new order may
 * appear in the order history only after a while.
 */
export class UnreliableStore {
  /** All orders taken, the newest first. */
  readonly orders: StoredOrder[] = []
  /** The ids of the orders that were confirmed to the shopper. */
  readonly confirmedIds: string[] = []
  isReliable = false
  /** The total that was on the screen when the shopper ordered. */
  shownTotal?: string
  /** The id of the address that was chosen when the shopper ordered. */
  chosenAddressId?: string
  wasPreviousOrderUnanswered = false
  /** How many orders arrived although an earlier order was still unanswered. */
  repeatedOrderCount = 0
  /** How many orders had a different total or address than the shopper saw. */
  wrongOrderCount = 0
  /**
   * Whether a price or the store credit changed after the shopper ordered. The order's total may then
   * differ from `shownTotal`.
   */
  hasBillChanged = false
  private credit = 20
  readonly prices: Record<string, number> = { barbera: 19, rioja: 16, cider: 7 }
  private readonly deliversNow: boolean

  constructor(
    private readonly random: SeededRandom,
    private readonly clock: FakeClock,
  ) {
    this.deliversNow = random.pick(true, false)
  }

  /** The shopper spends store credit on another device. */
  spendStoreCredit(amount: number) {
    this.credit = Math.max(0, this.credit - amount)
    this.hasBillChanged = true
  }

  raisePrices() {
    for (const id in this.prices) this.prices[id]! += 1
    this.hasBillChanged = true
  }

  get unconfirmedCount(): number {
    return this.orders.filter(({ id }) => !this.confirmedIds.includes(id)).length
  }

  async answer({ url, data }: RequestSettings): Promise<unknown> {
    const { random } = this
    const isSlow = !this.isReliable && random.decimalBelow(10) < 1
    const wait = isSlow ? 20_000 : random.decimalBelow(800)
    // Either the request or the answer takes long.
    const isAnswerLate = random.pick(true, false)
    const pause = () => new Promise(resolve => setTimeout(resolve, wait))
    if (!isAnswerLate) await pause()
    const answer = this.performRequest(url, data as RequestData)
    // Without this, Node would report a failed request as unhandled during the pause.
    answer.catch(() => {})
    if (isAnswerLate) await pause()
    return answer
  }

  private async performRequest(url: string, { order, limit, customer, ids = [] }: RequestData) {
    if (url.endsWith('transactions.json')) return this.takeOrder(order, customer?.address?.id)
    const fate = this.isReliable ? 'well' : this.random.pick('well', 'well', 'well', 'well', 'bad')
    if (fate === 'bad') {
      const fault = this.random.pick('refused', 'lost', 'silence')
      if (fault === 'refused') return { result: 1, description: 'Not now.' }
      if (fault === 'silence') await new Promise(resolve => setTimeout(resolve, 60_000))
      throw { status: 0, statusText: 'error' }
    }
    if (url.includes('merchants/store.json')) return { result: 0, data: { merchant: STORE } }
    if (url.includes('pickup_days')) return { result: 0, data: OFFERED_TIMES }
    if (url.includes('delivery_times'))
      return { result: 0, data: this.deliversNow ? ['Now', ...OFFERED_TIMES] : OFFERED_TIMES }
    if (url.includes('order_options')) {
      const extras = order.offer_type === 'pick_up' ? EXTRAS.slice(1) : EXTRAS
      return { result: 0, data: { order_options: extras } }
    }
    if (url.includes('get_total')) return this.findRefusal(order) ?? this.createBillAnswer(order)
    if (url.includes('order_history')) return this.orderHistory(limit)
    if (url.includes('search'))
      return { result: 0, data: { products: ids.map(this.createProduct) } }
    return { result: 0 }
  }

  private findRefusal({ coupon, offer_type, delivery_window, products }: OrderRecord) {
    if (!products?.length) return { result: 2, description: 'There is nothing in this order.' }
    if (coupon === 'GONE') return { result: 3, description: 'This promo code is gone.' }
    if (coupon === 'BIG') return { result: 9, errors: 'This promo code is for large orders.' }
    if (offer_type === 'delivery' && !this.deliversNow && !delivery_window)
      return { result: 14, description: 'Nobody rides now.' }
  }

  private createBillAnswer(order: OrderRecord) {
    const value = this.totalOf(order)
    const fee = this.deliveryFeeOf(order)
    const data = {
      delivery_fee: fee ? { amount: fee, reason: 'Small orders cost a ride.' } : undefined,
      shipping_options: order.offer_type === 'shipping' ? SHIPPING : undefined,
      price_descriptors: [{ key: 'total_amount', title: 'Total', value }],
    }
    return { result: 0, data }
  }

  private takeOrder(order: OrderRecord, address?: string): unknown {
    const { random, isReliable, clock } = this
    const refusal = this.findRefusal(order)
    if (refusal) return refusal
    if (order.products.some(({ product }) => product.price !== this.prices[product.product_id]))
      return { result: 8, description: 'A price has changed.' }
    const fates = ['taken', 'taken', 'refused', 'lost', 'answer lost', 'silence', 'late'] as const
    const fate = isReliable ? 'taken' : random.pick(...fates)
    if (fate === 'refused') return { result: 20, description: 'The card was declined.' }
    if (fate === 'lost') throw { status: 503, statusText: 'Service Unavailable' }
    const lag = isReliable
      ? 0
      : random.pick(0, random.decimalBelow(fate === 'late' ? 60_000 : 8_000))
    const id = Math.floor(random.decimalBelow(2 ** 32)).toString(16)
    this.orders.unshift({ id, order, appearsInHistoryAtMs: clock.now + lag })
    if (this.wasPreviousOrderUnanswered) this.repeatedOrderCount++
    if (this.totalOf(order) !== this.shownTotal && !this.hasBillChanged) this.wrongOrderCount++
    if (order.offer_type !== 'pick_up' && address !== this.chosenAddressId) this.wrongOrderCount++
    if (order.store_credit) this.credit = 0
    if (fate === 'taken') return { result: 0, data: { order: { id } } }
    if (fate === 'silence') return new Promise(() => {})
    throw { status: 0, statusText: 'error' }
  }

  /** Most parts of an order change the total, so that a wrong part shows in the total. */
  private totalOf(order: OrderRecord): string {
    const extras = [
      ...(order.order_options ?? []).map(({ key }) => key),
      order.shipping_option ?? '',
    ]
    const discount = order.coupon === 'TEN' ? 0.1 * this.subtotalOf(order) : 0
    const credit = order.store_credit ? this.credit : 0
    const fees = extras.reduce((sum, key) => sum + (FEES[key] ?? 0), this.deliveryFeeOf(order))
    const rest = this.subtotalOf(order) - discount + fees + Number(order.tip ?? 0) - credit
    return `$${rest.toFixed(2)}`
  }

  private subtotalOf({ products }: OrderRecord): number {
    const lines = products.map(({ product }) => product)
    return sumAmounts(lines.map(line => this.prices[line.product_id]! * line.quantity))
  }

  private deliveryFeeOf(order: OrderRecord): number {
    return order.offer_type === 'delivery' && this.subtotalOf(order) < 30 ? 6 : 0
  }

  private readonly createProduct = (id: string) => {
    const option = { option_id: id, merchant_id: 'store', price: this.prices[id], quantity: 9 }
    return { id, merchants: [{ id: 'store', product_options: [option] }] }
  }

  private orderHistory(limit?: number) {
    const listed = this.orders.filter(
      ({ appearsInHistoryAtMs }) => appearsInHistoryAtMs <= this.clock.now,
    )
    const data = listed.slice(0, limit).map(({ id, order }) => ({
      id,
      type: order.offer_type,
      single_product_orders: order.products.map(({ product }) => ({
        product: { id: product.product_id, options: [{ option_id: product.option_id }] },
        quantity: product.quantity,
      })),
    }))
    return { result: 0, data }
  }
}
