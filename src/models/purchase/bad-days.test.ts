import { afterAll, expect, test, vi } from 'vitest'
import { FakeClock } from '../../../stand-ins/fake-clock'
import { SeededRandom } from '../../../stand-ins/seeded-random'
import type { ApiResult } from '../../client/api-result'
import type { BackendClient } from '../../client/orvix'
import type { WineClubSubscriptionRequest } from '../../client/records/club'
import type { CorporateOrderCart } from '../../client/records/corporate-order'
import type { OrderItemRecord, SentOrderRecord } from '../../client/records/item-order'
import { formatMoney } from '../../tools/money'
import { ClubModel } from '../club-model'
import { CorporateCartContent } from '../corporate-cart-content'
import { CorporateOrderModel } from '../corporate-order'
import { ClubPurchaseApi } from './club-purchase-api'
import { CompanyGiftsPurchaseApi, toGiftsSelection } from './company-gifts-purchase-api'
import { createTicketOrGiftCardApi } from './item-purchase-api'
import { Purchase } from './purchase'
import type { Buyer } from './purchase-api'

const PURCHASE_COUNT = 200
/** After this time every backend call has its answer, or has timed out. */
const ALL_ANSWERED_AFTER_MS = 400_000

const clock = new FakeClock()
// Tabs use `navigator.locks` so that only one of them orders. A browser frees the locks of a page that is
// loaded again, but Node would keep them. So these tests run without locks.
vi.stubGlobal('navigator', undefined)
// When a shopper joins a club, our code listens to events of `window`, which Node lacks.
vi.stubGlobal('window', new EventTarget())
vi.spyOn(Date, 'now').mockImplementation(() => clock.now + 1_000)
afterAll(() => {
  vi.unstubAllGlobals()
  vi.restoreAllMocks()
})

/** The number of purchases with each fault. `npm run bench` prints these numbers. */
const faultCounts = { doubleOrders: 0, wrongOrders: 0, neverOrdered: 0 }
type Fault = keyof typeof faultCounts

/** An order that the store has. The store's list of orders shows it only from the time `listedAt` on. */
interface StoredOrder extends SentOrderRecord {
  card: string
  listedAt: number
}

/** A store that sells one item over a bad connection: requests and answers get lost or late. */
class Store {
  readonly orders: StoredOrder[] = []
  /** Ids of the orders that were confirmed to their shopper. */
  readonly confirmedIds = new Set<string>()
  /** Whether every request gets a quick and correct answer. */
  isReliable = false
  price = 20
  /** The number of recipients of a company's gifts. */
  recipientCount = 3
  /** The id of the gift order that the company is preparing. */
  giftOrderId = 'gift order 1'
  /** The price and the card that the screen showed when the shopper last tapped to order. */
  priceAndCardShown = ''
  /** Whether the last tap was on "Order again", which shoppers see after an order without an answer. */
  isRetry = false
  /** Each simulation sets this: it returns the card of the signed-in shopper, whose orders the store lists. */
  getShoppersCard = () => ''
  readonly faults = new Set<Fault>()

  constructor(private readonly chance: SeededRandom) {}

  readonly payments = {
    previewOrder: (_: string, items: OrderItemRecord[]) =>
      this.#answer(() => ({ payment_details: this.#getBill(items) })),
    getSentOrders: async () => {
      const isListed = ({ card, listedAt }: StoredOrder) =>
        card === this.getShoppersCard() && listedAt <= clock.now
      const listed = () => this.orders.filter(isListed)
      return (await this.#answer(listed)).data
    },
    placeOrder: async (_: string, card: string, items: OrderItemRecord[]) => {
      await this.#wait()
      const order_items = items.map(({ item_quantity }) => ({ number_of_units: item_quantity }))
      return this.#receiveOrder(card, this.#getTotal(items), order_items)
    },
  } as unknown as BackendClient['payments']

  readonly giftOrderCalls = {
    get: (_: string, id: string) => this.#answer(() => this.getGiftOrder(id)),
    placeOrder: async (_: string, id: string, { products: [line] }: CorporateOrderCart) => {
      await this.#wait()
      if (line!.product.price !== this.price) return { result: 8, description: 'Not that price.' }
      const value = formatMoney(this.price * this.recipientCount)
      const answer = await this.#receiveOrder('visa of ada', value, [], id)
      return { ...(answer as ApiResult), data: this.getGiftOrder(id) }
    },
  }

  /**
   * Creates the backend calls that sell memberships in a club. The backend has no list of memberships: only the
   * club's record says whether the shopper is a member.
   */
  createClubCalls(getShoppersCard: () => string) {
    const club = () => {
      const isListed = ({ card, listedAt }: StoredOrder) =>
        card === getShoppersCard() && listedAt <= clock.now
      const { price } = this
      return {
        id: 'club',
        amount: price,
        total_amount: price,
        subscribed: this.orders.some(isListed),
      }
    }
    const subscribe = async (_: string, __: string, { customer }: WineClubSubscriptionRequest) => {
      await this.#wait()
      return this.#receiveOrder(customer.payment_token, formatMoney(this.price), [])
    }
    return { getWineClubs: () => this.#answer(() => [club()]), subscribe }
  }

  getGiftOrder(id = this.giftOrderId) {
    const isPlaced = this.orders.some(order => order.id === id && order.listedAt <= clock.now)
    const recipients = Array.from({ length: this.recipientCount }, (_, index) => ({
      id: `${index}`,
    }))
    return { id, state: isPlaced ? 'pending' : 'new', recipients }
  }

  #wait() {
    const isSlow = !this.isReliable && this.chance.decimalBelow(10) < 1
    return new Promise(resolve =>
      setTimeout(resolve, isSlow ? 20_000 : this.chance.decimalBelow(800)),
    )
  }

  async #answer<Data>(data: () => Data): Promise<ApiResult<Data>> {
    await this.#wait()
    const fate = this.isReliable
      ? 'well'
      : this.chance.pick('well', 'well', 'well', 'refused', 'lost')
    if (fate === 'lost') throw { status: 0, statusText: 'error' }
    if (fate === 'refused') return { result: 1, description: 'Not now.' }
    const answer = { result: 0, data: data() }
    await this.#wait()
    return answer
  }

  #getTotal([item]: OrderItemRecord[]) {
    return `$${this.price * item!.item_quantity}`
  }

  #getBill(items: OrderItemRecord[]) {
    const value = this.#getTotal(items)
    return { price_descriptors: [{ key: 'total_amount', title: 'Total', value }] }
  }

  async #receiveOrder(
    card: string,
    value: string,
    order_items: SentOrderRecord['order_items'],
    id = Math.floor(this.chance.decimalBelow(2 ** 32)).toString(16),
  ) {
    const { chance, isReliable } = this
    const fates = ['taken', 'taken', 'refused', 'lost', 'answer lost', 'silence'] as const
    const fate = isReliable ? 'taken' : chance.pick(...fates)
    if (fate === 'refused') return { result: 20, description: 'The card was declined.' }
    if (fate === 'lost') throw { status: 503, statusText: 'Service Unavailable' }
    const listedAt = clock.now + (isReliable ? 0 : chance.pick(0, chance.decimalBelow(8_000)))
    const hasUnconfirmedOrder = this.orders.some(
      order => order.card === card && !this.confirmedIds.has(order.id),
    )
    if (hasUnconfirmedOrder && !this.isRetry) this.faults.add('doubleOrders')
    this.orders.unshift({ id, order_items, card, listedAt })
    if (`${value} by ${card}` !== this.priceAndCardShown) this.faults.add('wrongOrders')
    if (fate === 'taken') return { result: 0, data: { id, order_items } }
    if (fate === 'silence') return new Promise(() => {})
    throw { status: 0, statusText: 'error' }
  }
}

interface CheckoutScreen {
  purchase: Purchase<unknown, { id: string }>
  /** Passes the gifts' current price and recipients to `purchase`, as the screen does on each redraw. */
  updateSelection?(): void
  /** The placed order that the screen shows. After a reload, only clubs and company gifts still show it. */
  order(): { id: string } | undefined
}

/** Opens the checkout of a company's gifts. If the last order is placed, this sometimes starts a new one. */
function openGiftCheckout(
  store: Store,
  chance: SeededRandom,
  ada: string,
  buyer: () => Buyer | undefined,
) {
  const { id, state } = store.getGiftOrder()
  if (state === 'pending')
    store.giftOrderId = chance.pick(id, `gift order ${store.orders.length + 1}`)
  const order = new CorporateOrderModel(store.getGiftOrder())
  const purchaseApi = new CompanyGiftsPurchaseApi(
    store.giftOrderCalls as never,
    'store',
    ada,
    order,
  )
  const selection = () => {
    const option = { option_id: 'usual', price: store.price }
    const cart = new CorporateCartContent({ products: [{ id: 'brut', quantity: 1, option }] })
    return toGiftsSelection(cart, purchaseApi.order)
  }
  const adaAsBuyer = () => (buyer()?.id === ada ? buyer() : undefined)
  const purchase = new Purchase(purchaseApi, selection(), adaAsBuyer)
  return {
    purchase,
    updateSelection: () => void purchase.changeSelection(selection()),
    order: () => purchase.order ?? (purchaseApi.order.isPlaced ? purchaseApi.order : undefined),
  }
}

/** Opens a club's checkout. Members of the club see their membership there. */
function openClubCheckout(store: Store, seed: number, buyer: () => Buyer | undefined) {
  const calls = store.createClubCalls(() => `visa of ${buyer()?.id.split(' ')[0]}`)
  const purchaseApi = new ClubPurchaseApi(
    calls as never,
    `store ${seed}`,
    new ClubModel({ id: 'club' }),
  )
  const purchase = new Purchase(purchaseApi, { order: { offer_type: 'pick_up' } }, buyer)
  purchaseApi
    .reload()
    .finally(() => purchase.loadPrices())
    .catch(() => {})
  const adasClub = () =>
    buyer()?.id === `ada ${seed}` && purchaseApi.club.isSubscribed ? purchaseApi.club : undefined
  return { purchase, order: () => purchase.order ?? adasClub() }
}

/** One shopper buys an item, while requests get lost, prices change and shoppers sign in and out. */
async function simulatePurchase(seed: number): Promise<Fault[]> {
  const chance = new SeededRandom(seed)
  const store = new Store(chance)
  const kind = chance.pick('tickets', 'gift card', 'gifts', 'club')
  const isTicket = kind === 'tickets'
  const item: OrderItemRecord = {
    item_type: isTicket ? 'event_ticket' : 'gift_card',
    item_id: `thing ${seed}`,
    item_description: 'Loire by the glass',
    item_quantity: 1,
  }
  const ada = `ada ${seed}`
  let buyer: Buyer | undefined = { id: ada, card: 'visa of ada' }
  store.getShoppersCard = () => `visa of ${buyer?.id.split(' ')[0]}`
  const openCheckout = (): CheckoutScreen => {
    const reference = isTicket ? 'loire' : undefined
    const purchaseApi = createTicketOrGiftCardApi(store.payments, 'store', [item], reference)
    const single = new Purchase(purchaseApi, [item], () => buyer)
    const opened = {
      tickets: () => ({ purchase: single, order: () => single.order }),
      'gift card': () => ({ purchase: single, order: () => single.order }),
      gifts: () => openGiftCheckout(store, chance, ada, () => buyer),
      club: () => openClubCheckout(store, seed, () => buyer),
    }[kind]()
    void opened.purchase.loadPrices()
    return opened as CheckoutScreen
  }
  let { purchase, updateSelection, order } = openCheckout()
  /** Notes that the shopper knows of the order, from the screen or from a message with its number. */
  const noteConfirmedOrder = () => {
    const number = purchase.problem.match(/number (.+?)\./)?.[1]
    const known = order() ?? (number && store.orders.find(({ id }) => id.startsWith(number)))
    if (known) store.confirmedIds.add(known.id)
  }
  const tap = () => {
    updateSelection?.()
    const isAgain = purchase.orderingState === 'unanswered'
    if (purchase.canConfirm) {
      store.priceAndCardShown = `${purchase.billRows?.at(-1)?.value} by ${buyer?.card}`
      store.isRetry = isAgain
    }
    void purchase.confirm(isAgain)
  }
  const actions: (() => unknown)[] = [
    tap,
    tap,
    () => [tap(), tap()],
    () => isTicket && purchase.changeSelection([{ ...item, item_quantity: chance.pick(1, 2, 3) }]),
    () => purchase.loadPrices(),
    () => {
      if (purchase.isOrdering) return
      if (kind === 'gifts') store.recipientCount += chance.pick(0, 1)
      store.price++
    },
    () => {
      buyer = chance.pick(undefined, { id: ada }, { id: ada, card: 'visa of ada' })
    },
    () => {
      buyer = { id: `ben ${seed}`, card: 'visa of ben' }
    },
    () => {
      clock.dropTimers()
      ;({ purchase, updateSelection, order } = openCheckout())
    },
  ]
  for (let step = 0; step < 12 && !order(); step++) {
    chance.pick(...actions)()
    await clock.advance(chance.pick(0, 300, 1_500, 10_000, ALL_ANSWERED_AFTER_MS))
    noteConfirmedOrder()
  }

  await clock.advance(ALL_ANSWERED_AFTER_MS)
  noteConfirmedOrder()
  store.isReliable = true
  buyer = { id: ada, card: 'visa of ada' }
  for (let count = 0; count < 4 && !order(); count++) {
    if (!purchase.hasCurrentPrices) void purchase.loadPrices()
    await clock.advance(ALL_ANSWERED_AFTER_MS)
    tap()
    await clock.advance(ALL_ANSWERED_AFTER_MS)
    noteConfirmedOrder()
  }
  if (!order()) store.faults.add('neverOrdered')
  return [...store.faults]
}

test('200 purchases over a bad connection: each is ordered once, as shown', async ({ task }) => {
  const faultsByPurchase: Record<string, Fault[]> = {}
  for (let seed = 1; seed <= PURCHASE_COUNT; seed++) {
    const found = await simulatePurchase(seed)
    if (found.length) faultsByPurchase[`purchase ${seed}`] = found
    for (const fault of found) faultCounts[fault]++
  }
  Object.assign(task.meta, { faultCounts })
  expect(faultsByPurchase).toEqual({})
})
