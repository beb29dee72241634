// @vitest-environment jsdom
import '../../../stand-ins/post-message'
import { afterAll, expect, test, vi } from 'vitest'
import { FakeClock } from '../../../stand-ins/fake-clock'
import { SeededRandom } from '../../../stand-ins/seeded-random'
import { call, register } from '../../bridge/remote-function'
import type { BackendRequest } from '../../bridge/remote-functions'
import { CheckoutState } from './checkout-state'
import type { PlacedOrder } from './sales/item-for-sale'

/**
 * Each purchase has its number as the seed, so a failing one can be repeated alone.
 */
const PURCHASE_COUNT = 200
/** After this time every call has its answer, or has timed out. */
const LONG_WAIT_MS = 400_000

const clock = new FakeClock()
vi.setConfig({ testTimeout: 120_000 })
// Takes the browser's locks away, so the checkout must avoid double orders without them.
vi.stubGlobal('navigator', { ...navigator, locks: undefined })
// Failed requests are part of this test, and their messages would bury the result.
vi.spyOn(console, 'error').mockImplementation(() => {})
// Ties the date to the simulated clock, one second ahead of it, so that ages and timeouts follow
// `clock.advance`.
vi.spyOn(Date, 'now').mockImplementation(() => clock.now + 1_000)
afterAll(() => {
  vi.unstubAllGlobals()
  vi.restoreAllMocks()
})

/** How often each fault has happened in all purchases. `npm run bench` prints these numbers. */
const faultCounts = { doubleOrders: 0, wrongOrders: 0, neverOrdered: 0 }
type Fault = keyof typeof faultCounts

/**
 * The id equals the title, so an order's `address_id` can be looked up in the page text, as in "To
 * Home".
 */
const ADDRESSES = ['Home', 'Work'].map(title => ({
  id: title,
  title,
  full_address: `${title} Street`,
}))
/**
 * The token doubles as the last digits. That lets the store work out from an order which card text
 * the page must have shown.
 */
const createCard = (last_4: string, isDefault: boolean) => ({
  payment_method_token: last_4,
  payment_gateway: 'braintree',
  info: { last_4, default: isDefault },
})
const createShopper = (id: string) => ({
  id,
  name: id,
  email: `${id}@example.com`,
  phone_number: '(401) 555-0164',
  allAddresses: ADDRESSES,
  default_address: ADDRESSES[0],
  creditCards: [createCard(`${id} one`, true), createCard(`${id} two`, false)],
})

interface OrderRequest {
  order_items?: { item_quantity: number; item_price?: number; item_metadata?: { to?: string } }[]
  payment_method_id?: string
  customer?: { address_id?: string; payment_token: string }
  order?: { offer_type: string }
  addons?: { id: string }[]
}

/** A store on a bad day: requests and answers get lost or arrive late, and prices rise. */
class UnreliableStore {
  /**
   * Newest first. `by` is the shopper who paid, and `listedAt` is the time from which the store's
   * list includes the order.
   */
  readonly orders: (PlacedOrder & { by: string; listedAt: number })[] = []
  /** The orders that the screen has shown to the shopper. */
  readonly ordersSeenByShopper = new Set<string>()
  /**
   * A set, so each fault counts once per purchase, however often it happens.
   */
  readonly checkoutFaults = new Set<Fault>()
  /** After the bad day, each request gets its answer. */
  isBadDayOver = false
  price = 20
  offersCheesePlan = true
  signedInShopper = ''
  /** What the checkout showed when the shopper last tapped "Buy" or "Order again". */
  pageTextAtLastTap = ''
  /** Whether the button said "Order again" at the last tap. */
  hadOrderAgainButton = false

  constructor(private readonly random: SeededRandom) {}

  /**
   * Orders leave after the first pause and meet their own fates in `placeOrder`. Other requests
   * succeed three times in five, and otherwise are refused or lost. Events and lists are never
   * refused: such a fate gives them the normal answer.
   */
  async answer({ method, url, data }: BackendRequest) {
    const { random, isBadDayOver } = this
    // One request in ten is slow and waits 20 seconds at each pause; the others wait less than 0.8
    // seconds.
    const isSlow = !isBadDayOver && random.decimalBelow(10) < 1
    const pause = () =>
      new Promise(done => setTimeout(done, isSlow ? 20_000 : random.decimalBelow(800)))
    await pause()
    if (method === 'POST') return this.placeOrder(data as OrderRequest)
    const fate = isBadDayOver ? 'well' : random.pick('well', 'well', 'well', 'refused', 'lost')
    if (fate === 'lost') throw { status: 0, statusText: 'error' }
    if (fate === 'refused' && !url.includes('events/') && !url.includes('list'))
      return { result: 1, description: 'Not now.' }
    // Built before the second pause, so a price or an order list can be out of date when it
    // arrives.
    const answer = { result: 0, data: this.getAnswerData(url, data as OrderRequest) }
    await pause()
    return answer
  }

  private getAnswerData(url: string, request: OrderRequest) {
    // Leaves out orders that are not listed yet, so the checkout can ask for its order and not
    // find it although it exists.
    const mine = this.orders.filter(
      order => order.by === this.signedInShopper && order.listedAt <= clock.now,
    )
    if (url.includes('preview')) return { payment_details: this.getBill(request) }
    if (url.includes('sent'))
      return mine.map(order => ({ ...order, receiver: { node_id: 'store' } }))
    if (url.includes('events/'))
      return {
        event: {
          id: 'thing',
          loose_reference: 'loire',
          event_tickets_config: { available_tickets: 9 },
        },
      }
    if (url.includes('gift_cards'))
      return { gift_cards: [{ id: 'thing', type: 'price_range', min_price: 20, max_price: 99 }] }
    if (url.includes('current')) throw { status: 401, statusText: 'Unauthorized' }
    const plan = { id: 'cheese', description: 'Cheese', is_selectable: true, total_amount: 5 }
    const delivery = { id: 'delivery', is_delivery_fee: true, total_amount: 3 }
    const reds = { id: 'reds', description: 'Reds', is_selectable: true }
    const addons = this.offersCheesePlan ? [reds, plan, delivery] : [reds, delivery]
    // The answer for wine clubs. `subscribed` turns true only once an order of this shopper is
    // listed.
    return [{ id: 'thing', total_amount: this.price, subscribed: mine.length > 0, addons }]
  }

  /**
   * Tickets and gift cards cost price times quantity: two tickets at 21 make "$42.00". A club adds
   * its extras: 20 with the cheese plan and delivery is 20 + 5 + 3, "$28.00". It uses the price of
   * the moment, so a bill loaded earlier can differ.
   */
  private getTotal({ order_items: [item] = [], order, addons }: OrderRequest): string {
    if (item) return `$${(item.item_price ?? this.price) * item.item_quantity}.00`
    const extras =
      (addons?.[0]?.id === 'cheese' ? 5 : 0) + (order?.offer_type === 'delivery' ? 3 : 0)
    return `$${this.price + extras}.00`
  }

  private getBill(request: OrderRequest) {
    return {
      price_descriptors: [{ key: 'total_amount', title: 'Total', value: this.getTotal(request) }],
    }
  }

  /** The texts that the screen must have shown for this order. */
  private getExpectedTexts(request: OrderRequest): string[] {
    const { order_items: [item] = [], customer, order, addons } = request
    const lines = [
      this.getTotal(request),
      `****${request.payment_method_id ?? customer?.payment_token}`,
    ]
    const to = item?.item_metadata?.to
    // A gift must show the receiver, as "For Ines" in the summary. Otherwise the name is the
    // shopper's own, from the greeting.
    if (to) lines.push(to === 'Ines' ? 'For Ines' : `Hi, ${to}`)
    if (addons) lines.push(addons[0]?.id === 'cheese' ? 'plan: Cheese' : 'plan: Reds')
    if (order?.offer_type === 'delivery') lines.push('Delivery', `To ${customer?.address_id}`)
    return lines
  }

  private async placeOrder(request: OrderRequest) {
    const { random, isBadDayOver } = this
    // Six equally likely fates. "refused" and "lost" leave no order. "answer lost" and "silence"
    // do record one, but the checkout does not hear of it, which is what tempts a shopper to order
    // twice.
    const fates = ['taken', 'taken', 'refused', 'lost', 'answer lost', 'silence'] as const
    const fate = isBadDayOver ? 'taken' : random.pick(...fates)
    if (fate === 'refused') return { result: 20, description: 'The card was declined.' }
    if (fate === 'lost') throw { status: 503, statusText: 'Service Unavailable' }
    const by = request.payment_method_id ?? request.customer!.payment_token
    // Drops the last word of the card token: "ada 7 one" belongs to "ada 7".
    const owner = by.split(' ').slice(0, -1).join(' ')
    // Must run before the new order is added, which would otherwise count as unknown itself. A
    // second order is a fault only if the shopper has not seen the first and the button did not
    // say "Order again".
    const hasUnknownOrder = this.orders.some(
      order => order.by === owner && !this.ordersSeenByShopper.has(order.id),
    )
    if (hasUnknownOrder && !this.hadOrderAgainButton) this.checkoutFaults.add('doubleOrders')
    // Compares with the page at the tap, not with the page now, as the shopper agreed to what was
    // on it then.
    if (!this.getExpectedTexts(request).every(line => this.pageTextAtLastTap.includes(line)))
      this.checkoutFaults.add('wrongOrders')
    const id = Math.floor(random.decimalBelow(2 ** 32)).toString(16)
    // On a bad day about half of the orders appear in the list at once, the others up to 8 seconds
    // later.
    const listedAt = clock.now + (isBadDayOver ? 0 : random.pick(0, random.decimalBelow(8_000)))
    this.orders.unshift({ id, by: owner, listedAt })
    if (fate === 'taken') return { result: 0, data: { id, payment_details: this.getBill(request) } }
    // Never settles, so only a timeout of the caller ends the wait.
    if (fate === 'silence') return new Promise(() => {})
    throw { status: 0, statusText: 'error' }
  }
}

let store: UnreliableStore
// Registered once for all purchases. It reads `store` at each call, so a new purchase only has to
// replace the variable.
register('SDK_doJSON', async request => (await store.answer(request)) as never)

/**
 * Simulates a shopper who taps at random while requests fail at random. Returns the mistakes of the checkout,
 * like a double order.
 */
async function tryToBuy(seed: number): Promise<Fault[]> {
  const random = new SeededRandom(seed)
  store = new UnreliableStore(random)
  const { ordersSeenByShopper } = store
  const context = random.pick('event', 'gift-card', 'wine-club')
  // The seed is part of the shopper's and the store's id, so that purchases do not share them.
  const ada = `ada ${seed}`
  // The helpers read this variable anew each time, because a reload replaces the checkout during
  // the purchase.
  let checkoutState!: CheckoutState
  const openCheckout = () => {
    checkoutState = new CheckoutState({ merchantId: `store ${seed}`, context, contextId: 'thing' })
    void checkoutState.load()
  }
  const signIn = (name: string | null) => {
    // Set before the call, so that requests caused by the sign-in already find the right shopper.
    store.signedInShopper = name ?? ''
    void call('Customer_CustomerChanged', name ? (createShopper(name) as never) : null)
  }
  // Lets time pass, refreshes the purchase, and then notes which orders the shopper can now know
  // of: through a finished purchase, through an item that is unavailable to its buyer, or through
  // an order number in the problem text.
  const wait = async (ms: number) => {
    await clock.advance(ms)
    checkoutState.updatePurchase()
    const { purchase, item, customer } = checkoutState
    // The text may give just the start of an id: "number 1a2b" also marks order "1a2b77c0" as
    // seen.
    const number = purchase?.problem.match(/number (\w+)/)?.[1]
    for (const order of store.orders) {
      const isOwn = order.by === customer?.id
      const isShown = purchase?.order && isOwn
      const isMember = item?.whyUnavailable && isOwn
      if (isShown || isMember || (number && order.id.startsWith(number)))
        ordersSeenByShopper.add(order.id)
    }
  }
  const tapBuyButton = () => {
    const { purchase, steps, customer, canBuy } = checkoutState
    // The page is recorded before `buy` runs, as later changes must not count as seen. A tap while
    // buying is impossible records nothing but still calls `buy`, which has to withstand it.
    if (canBuy) {
      const titles = steps.map(({ title }) => title)
      const total = purchase?.billRows?.at(-1)?.value
      store.pageTextAtLastTap = [`Hi, ${customer?.name}`, ...titles, total].join('\n')
      store.hadOrderAgainButton = purchase?.orderingState === 'unanswered'
    }
    void checkoutState.buy()
  }
  const ines = { name: 'Ines', email: 'ines@example.com', phone_number: '401 555 0187' }
  // Three of the 14 actions tap the button, one of them twice with no time between. Some answers
  // are meant to fail: a gift price of 9 is below the store's minimum of 20.
  const actions: (() => unknown)[] = [
    tapBuyButton,
    tapBuyButton,
    () => [tapBuyButton(), tapBuyButton()],
    () => checkoutState.setAnswers({ eventTickets: random.pick(1, 2, 3) }),
    () => checkoutState.setAnswers({ gift_price: random.pick('30', '45', '9') }),
    () => checkoutState.setAnswers({ gift_data: { is_a_gift: random.pick(true, false), ...ines } }),
    () => checkoutState.setAnswers({ offer_type: random.pick('pick_up', 'delivery') }),
    () => checkoutState.setAnswers({ addons: checkoutState.options.plans?.slice(1) }),
    () => checkoutState.setAnswers({ address: random.pick(...ADDRESSES) }),
    () =>
      checkoutState.setAnswers({
        credit_card: random.pick(...(checkoutState.customer?.creditCards ?? [undefined])),
      }),
    () => {
      // The price stands still while an order is under way. Otherwise the total could differ from
      // the page at the tap through no mistake of the checkout. The same holds for the cheese
      // plan.
      if (!checkoutState.purchase?.isOrdering) store.price++
    },
    () => {
      if (!checkoutState.purchase?.isOrdering) store.offersCheesePlan = !store.offersCheesePlan
    },
    () => signIn(random.pick(ada, ada, `ben ${seed}`, null)),
    () => {
      // Acts as a reload of the page: the timers of the old checkout are dropped and a new one
      // starts.
      clock.dropTimers()
      openCheckout()
    },
  ]
  openCheckout()
  signIn(ada)
  // Stops early once the checkout knows its order, as there is nothing left to buy.
  for (let step = 0; step < 20 && !checkoutState.purchase?.order; step++) {
    random.pick(...actions)()
    await wait(random.pick(0, 300, 1_500, 10_000, LONG_WAIT_MS))
  }

  // Open calls end or time out under the bad conditions before the store recovers.
  await wait(LONG_WAIT_MS)
  store.isBadDayOver = true
  signIn(ada)
  // A shopper is also done if the item is unavailable, as it is for someone who is already a
  // member.
  const isDone = () => checkoutState.purchase?.order || checkoutState.item?.whyUnavailable
  for (let count = 0; count < 6 && !isDone(); count++) {
    // The item may be missing because its request failed on the bad day.
    if (!checkoutState.item) void checkoutState.load()
    await wait(LONG_WAIT_MS)
    // Answers that suit all three contexts: pick-up needs no delivery, 30 lies between 20 and 99,
    // and no gift needs no receiver.
    checkoutState.setAnswers({
      offer_type: 'pick_up',
      gift_price: '30',
      gift_data: { is_a_gift: false },
    })
    if (!checkoutState.purchase?.hasCurrentPrices) void checkoutState.purchase?.loadPrices()
    await wait(LONG_WAIT_MS)
    tapBuyButton()
    await wait(LONG_WAIT_MS)
  }
  // With a working store, six rounds must be enough. A checkout that is still stuck counts as a
  // fault too.
  if (!isDone()) store.checkoutFaults.add('neverOrdered')
  return [...store.checkoutFaults]
}

test('on a bad connection shoppers still get exactly what they have ordered', async ({ task }) => {
  const faultsByPurchase: Record<string, Fault[]> = {}
  for (let seed = 1; seed <= PURCHASE_COUNT; seed++) {
    const found = await tryToBuy(seed)
    if (found.length) faultsByPurchase[`purchase ${seed}`] = found
    for (const fault of found) faultCounts[fault]++
  }
  // Saved before the check, so the counts are there even if the test fails.
  Object.assign(task.meta, { faultCounts })
  // Comparing the whole record makes a failure list each bad seed with its faults.
  expect(faultsByPurchase).toEqual({})
})
