import { afterAll, expect, test, vi } from 'vitest'
import { FakeClock } from '../../../stand-ins/fake-clock'
import { SeededRandom } from '../../../stand-ins/seeded-random'
import type { ApiResult } from '../../client/api-result'
import type { BackendClient } from '../../client/orvix'
import type { WineClubSubscriptionRequest } from '../../client/records/club'
import type { CorporateOrderCart } from '../../client/records/corporate-order'
import type { OrderItemRecord, SentOrderRecord } from '../../client/records/item-order'
import { money } from '../../tools/money'
import { ClubModel } from '../club-model'
import { CorporateCartContent } from '../corporate-cart-content'
import { CorporateOrderModel } from '../corporate-order'
import { ClubSalesApi } from './club-sales-api'
import { GiftSalesApi, toGiftsSelection } from './gift-sales-api'
import { createItemSalesApi } from './item-sales-api'
import { Purchase } from './purchase'
import type { Buyer } from './sales-api'

const PURCHASES = 200
/** After this time every call has its answer. */
const ALL_ANSWERED_AFTER = 400_000

const clock = new FakeClock()
// No locks: a browser frees them at a reload, but Node would keep them.
vi.stubGlobal('navigator', undefined)
// A new membership is announced to the other windows of a page.
vi.stubGlobal('window', new EventTarget())
vi.spyOn(Date, 'now').mockImplementation(() => clock.now + 1_000)
afterAll(() => {
  vi.unstubAllGlobals()
  vi.restoreAllMocks()
})

/** The number of each kind of fault. The benchmark shows these numbers, too. */
const faultCounts = { doubleOrders: 0, otherThanShown: 0, neverOrdered: 0 }
type Fault = keyof typeof faultCounts

interface StoredOrder extends SentOrderRecord {
  card: string
  listedAt: number
}

/** A store that sells one item over a bad connection: requests and answers get lost or late. */
class Store {
  readonly orders: StoredOrder[] = []
  /** Ids of the orders that were confirmed to their shopper. */
  readonly told = new Set<string>()
  isWell = false
  price = 20
  /** The number of recipients of a company's gifts. */
  people = 3
  listId = 'list 1'
  /** The price and the card that the screen showed at the last tap. */
  shown = ''
  /** The last tap was on "Order again". */
  isWantedAgain = false
  /** The card of the signed-in shopper, whose orders the store lists. */
  whose = () => ''
  readonly faults = new Set<Fault>()

  constructor(private readonly chance: SeededRandom) {}

  readonly payments = {
    previewOrder: (_: string, items: OrderItemRecord[]) =>
      this.#answer(() => ({ payment_details: this.#bill(items) })),
    getSentOrders: async () => {
      const isHers = ({ card, listedAt }: StoredOrder) =>
        card === this.whose() && listedAt <= clock.now
      const listed = () => this.orders.filter(isHers)
      return (await this.#answer(listed)).data
    },
    placeOrder: async (_: string, card: string, items: OrderItemRecord[]) => {
      await this.#wait()
      const order_items = items.map(({ item_quantity }) => ({ number_of_units: item_quantity }))
      return this.#take(card, this.#valueOf(items), order_items)
    },
  } as unknown as BackendClient['payments']

  readonly company = {
    get: (_: string, id: string) => this.#answer(() => this.list(id)),
    placeOrder: async (_: string, id: string, { products: [line] }: CorporateOrderCart) => {
      await this.#wait()
      if (line!.product.price !== this.price) return { result: 8, description: 'Not that price.' }
      const value = money(this.price * this.people)
      const answer = await this.#take('visa of ada', value, [], id)
      return { ...(answer as ApiResult), data: this.list(id) }
    },
  }

  /** The store has no list of a club's orders: it only says whether the shopper is a member. */
  clubsFor(whose: () => string) {
    const club = () => {
      const isHers = ({ card, listedAt }: StoredOrder) => card === whose() && listedAt <= clock.now
      const { price } = this
      return {
        id: 'club',
        amount: price,
        total_amount: price,
        subscribed: this.orders.some(isHers),
      }
    }
    const subscribe = async (_: string, __: string, { customer }: WineClubSubscriptionRequest) => {
      await this.#wait()
      return this.#take(customer.payment_token, money(this.price), [])
    }
    return { getWineClubs: () => this.#answer(() => [club()]), subscribe }
  }

  list(id = this.listId) {
    const isPlaced = this.orders.some(order => order.id === id && order.listedAt <= clock.now)
    const recipients = Array.from({ length: this.people }, (_, place) => ({ id: `${place}` }))
    return { id, state: isPlaced ? 'pending' : 'new', recipients }
  }

  #wait() {
    const isSlow = !this.isWell && this.chance.numberBelow(10) < 1
    return new Promise(resolve =>
      setTimeout(resolve, isSlow ? 20_000 : this.chance.numberBelow(800)),
    )
  }

  async #answer<Data>(data: () => Data): Promise<ApiResult<Data>> {
    await this.#wait()
    const fate = this.isWell ? 'well' : this.chance.pick('well', 'well', 'well', 'refused', 'lost')
    if (fate === 'lost') throw { status: 0, statusText: 'error' }
    if (fate === 'refused') return { result: 1, description: 'Not now.' }
    const answer = { result: 0, data: data() }
    await this.#wait()
    return answer
  }

  #valueOf([item]: OrderItemRecord[]) {
    return `$${this.price * item!.item_quantity}`
  }

  #bill(items: OrderItemRecord[]) {
    const value = this.#valueOf(items)
    return { price_descriptors: [{ key: 'total_amount', title: 'Total', value }] }
  }

  async #take(
    card: string,
    value: string,
    order_items: SentOrderRecord['order_items'],
    id = Math.floor(this.chance.numberBelow(2 ** 32)).toString(16),
  ) {
    const { chance, isWell } = this
    const fates = ['taken', 'taken', 'refused', 'lost', 'answer lost', 'silence'] as const
    const fate = isWell ? 'taken' : chance.pick(...fates)
    if (fate === 'refused') return { result: 20, description: 'The card was declined.' }
    if (fate === 'lost') throw { status: 503, statusText: 'Service Unavailable' }
    const listedAt = clock.now + (isWell ? 0 : chance.pick(0, chance.numberBelow(8_000)))
    const isUntold = this.orders.some(order => order.card === card && !this.told.has(order.id))
    if (isUntold && !this.isWantedAgain) this.faults.add('doubleOrders')
    this.orders.unshift({ id, order_items, card, listedAt })
    if (`${value} by ${card}` !== this.shown) this.faults.add('otherThanShown')
    if (fate === 'taken') return { result: 0, data: { id, order_items } }
    if (fate === 'silence') return new Promise(() => {})
    throw { status: 0, statusText: 'error' }
  }
}

interface Opened {
  purchase: Purchase<unknown, { id: string }>
  /** Updates the selection, as the screen does whenever it is drawn. */
  updateSelection?(): void
  /** The order that the screen shows as placed, also if only the store's record says so. */
  order(): { id: string } | undefined
}

/** Opens the checkout of a company's gifts. After an order it may get a new list of recipients. */
function openGifts(
  store: Store,
  chance: SeededRandom,
  ada: string,
  buyer: () => Buyer | undefined,
) {
  const list = store.list()
  if (list.state === 'pending')
    store.listId = chance.pick(list.id, `list ${store.orders.length + 1}`)
  const order = new CorporateOrderModel(store.list())
  const salesApi = new GiftSalesApi(store.company as never, 'store', ada, order)
  const selection = () => {
    const option = { option_id: 'usual', price: store.price }
    const cart = new CorporateCartContent({ products: [{ id: 'brut', quantity: 1, option }] })
    return toGiftsSelection(cart, salesApi.order)
  }
  const hers = () => (buyer()?.id === ada ? buyer() : undefined)
  const purchase = new Purchase(salesApi, selection(), hers)
  return {
    purchase,
    updateSelection: () => void purchase.changeSelection(selection()),
    order: () => purchase.order ?? (salesApi.order.isPlaced ? salesApi.order : undefined),
  }
}

/** Opens a club's checkout. A member sees the membership in place of the offer. */
function openClub(store: Store, seed: number, buyer: () => Buyer | undefined) {
  const calls = store.clubsFor(() => `visa of ${buyer()?.id.split(' ')[0]}`)
  const salesApi = new ClubSalesApi(calls as never, `store ${seed}`, new ClubModel({ id: 'club' }))
  const purchase = new Purchase(salesApi, { order: { offer_type: 'pick_up' } }, buyer)
  salesApi
    .reload()
    .finally(() => purchase.loadPrices())
    .catch(() => {})
  const hers = () =>
    buyer()?.id === `ada ${seed}` && salesApi.club.isSubscribed ? salesApi.club : undefined
  return { purchase, order: () => purchase.order ?? hers() }
}

/** One shopper buys an item, while requests get lost, prices change and shoppers sign in and out. */
async function shop(seed: number): Promise<Fault[]> {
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
  store.whose = () => `visa of ${buyer?.id.split(' ')[0]}`
  const open = (): Opened => {
    const reference = isTicket ? 'loire' : undefined
    const salesApi = createItemSalesApi(store.payments, 'store', [item], reference)
    const single = new Purchase(salesApi, [item], () => buyer)
    const opened = {
      tickets: () => ({ purchase: single, order: () => single.order }),
      'gift card': () => ({ purchase: single, order: () => single.order }),
      gifts: () => openGifts(store, chance, ada, () => buyer),
      club: () => openClub(store, seed, () => buyer),
    }[kind]()
    void opened.purchase.loadPrices()
    return opened as Opened
  }
  let { purchase, updateSelection, order } = open()
  const listen = () => {
    const number = purchase.problem.match(/number (.+?)\./)?.[1]
    const known = order() ?? (number && store.orders.find(({ id }) => id.startsWith(number)))
    if (known) store.told.add(known.id)
  }
  const tap = () => {
    updateSelection?.()
    const isAgain = purchase.state === 'unanswered'
    if (purchase.canConfirm) {
      store.shown = `${purchase.prices?.at(-1)?.value} by ${buyer?.card}`
      store.isWantedAgain = isAgain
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
      if (purchase.isPlacing) return
      if (kind === 'gifts') store.people += chance.pick(0, 1)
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
      ;({ purchase, updateSelection, order } = open())
    },
  ]
  for (let step = 0; step < 12 && !order(); step++) {
    chance.pick(...actions)()
    await clock.advance(chance.pick(0, 300, 1_500, 10_000, ALL_ANSWERED_AFTER))
    listen()
  }

  await clock.advance(ALL_ANSWERED_AFTER)
  listen()
  store.isWell = true
  buyer = { id: ada, card: 'visa of ada' }
  for (let count = 0; count < 4 && !order(); count++) {
    if (!purchase.hasCurrentPrices) void purchase.loadPrices()
    await clock.advance(ALL_ANSWERED_AFTER)
    tap()
    await clock.advance(ALL_ANSWERED_AFTER)
    listen()
  }
  if (!order()) store.faults.add('neverOrdered')
  return [...store.faults]
}

test('200 purchases on bad days', async ({ task }) => {
  const patterns: Record<string, Fault[]> = {}
  for (let seed = 1; seed <= PURCHASES; seed++) {
    const found = await shop(seed)
    if (found.length) patterns[`purchase ${seed}`] = found
    for (const fault of found) faultCounts[fault]++
  }
  Object.assign(task.meta, { faultCounts })
  expect(patterns).toEqual({})
})
