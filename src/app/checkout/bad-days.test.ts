// @vitest-environment jsdom
import { afterAll, expect, test, vi } from 'vitest'
import { BadStore } from '../../../stand-ins/bad-store'
import { Chance } from '../../../stand-ins/chance'
import { QuickClock } from '../../../stand-ins/quick-clock'
import { tracker } from '../../bridge/analytics/analytics-dispatcher'
import { orvix } from '../../client/orvix'
import type { MerchantRecord } from '../../client/records/merchant'
import type { OfferType } from '../../client/records/search'
import { Cart } from '../../models/cart'
import { Placement, placement } from '../../models/placement'
import { missingAnswers } from '../../shopper/checkout/payment-answers'
import { CustomerHolder, type HeldCustomer } from '../../shopper/customer-holder'
import { Checkout } from './checkout'
import type { CheckoutShell, CheckoutWarning, ConfirmedOrder } from './checkout-shell'
import { tellOfLostOrder } from './place-order'

const CHECKOUTS = 500
/** After this time every call has its answer. */
const LONG = 400_000

const clock = new QuickClock()
vi.setConfig({ testTimeout: 120_000 })
vi.spyOn(console, 'error').mockImplementation(() => {})
tracker.provide(() => new Proxy({}, { get: () => () => {} }) as ReturnType<typeof tracker>)
/** A new page has a new one; what it knows of earlier orders is in storage. */
let placements = new Placement()
placement.provide(
  () =>
    new Proxy(placements, {
      get: (_, name: keyof Placement) => placements[name].bind(placements),
    }),
)
afterAll(() => {
  vi.unstubAllGlobals()
  vi.restoreAllMocks()
})

const HOME = { street_address: '12 Benefit Street', city: 'Providence', state: 'RI' }
const homes = [
  { ...HOME, id: 'home', zipcode: '02903' },
  { ...HOME, id: 'work', zipcode: '02906', order_note: 'Ring twice' },
]

class Shopper extends CustomerHolder<HeldCustomer> {
  constructor(readonly id: string) {
    super()
    this.moveTo(0)
  }

  /** As another window sends her: a new record each time. */
  moveTo(place: number) {
    const card = { token: 'visa', last_4: '4242', default: true }
    this._customer = {
      id: this.id,
      phone_number: '4015550100',
      creditCards: [card],
      cardChoice: { type: 'token', val: 'visa', last_4: '4242' },
      default_address: { ...homes[place] },
      billing_address: { ...homes[0] },
    } as unknown as HeldCustomer
  }
}

/** The page: after a reload there is another one, with what was in the cart. */
class Page implements CheckoutShell {
  sdkCart = new Cart('delivery')
  sourceURL = ''
  temp_promo_code = ''
  showsCart = false
  warning?: CheckoutWarning
  confirmed?: ConfirmedOrder

  constructor(
    readonly customers: Shopper,
    private readonly store: BadStore,
  ) {}

  getMerchant = async () => {
    const answer = (await orvix().merchants.getDetails('store')) as { data?: object }
    if (!answer.data) throw answer
    return (answer.data as { merchant: MerchantRecord }).merchant
  }
  setOfferType(type: OfferType) {
    if (type !== this.sdkCart.offer_type) this.sdkCart = Cart.fromOldCart(type, this.sdkCart)
  }
  keepOfferType() {}
  goToCheckout() {
    this.showsCart = true
  }
  lookWhoIsIn() {}
  openScheduler() {}
  warn(warning: CheckoutWarning) {
    this.warning = warning
    return () => {
      this.warning = undefined
    }
  }
  confirm(order: ConfirmedOrder) {
    this.confirmed = order
    this.store.told.push(order.answer.order.id)
  }

  put(id: string, quantity: number) {
    const price = { barbera: 19, rioja: 16, cider: 7 }[id]
    const option = { option_id: id, merchant_id: 'store', price }
    this.sdkCart.addProduct({ id, name: id, option } as never, quantity)
  }
}

/** What nobody wants to see, and how often it was. The benchmark shows it, too. */
const wrong = { doubleOrders: 0, otherThanShown: 0, silentButtons: 0, noWay: 0 }
type Wrong = keyof typeof wrong

/** One shopper's way to an order, in spite of everything; gives what is wrong with it. */
async function shop(seed: number): Promise<Wrong[]> {
  const chance = new Chance(seed)
  const store = new BadStore(chance, clock)
  orvix()._performAjaxCall = request => {
    const answer = store.answer(request)
    answer.catch(() => {}) // As with a real request, nobody has to wait for it.
    return answer as never
  }
  vi.spyOn(Date, 'now').mockImplementation(() => clock.now + 1_000)
  const shopper = new Shopper(`${seed}`)
  const found = new Set<Wrong>()

  let page!: Page
  let checkout!: Checkout
  const open = (type: OfferType, bottles: [string, number][]) => {
    page = new Page(shopper, store)
    page.sdkCart.offer_type = type
    for (const [id, quantity] of bottles) page.put(id, quantity)
    void tellOfLostOrder(page, 'store')
    proceed()
  }
  const proceed = () => {
    page.showsCart = false
    if (page.sdkCart.isCartEmpty()) page.put('barbera', 1)
    checkout = new Checkout(page)
    void checkout.enter()
  }
  placements = new Placement()
  clock.forget()
  open(chance.one('delivery', 'pick_up', 'shipping'), [['barbera', 2]])

  const tap = async () => {
    const { isBusy, placementState, total } = checkout
    if (!isBusy) {
      store.shown = total?.value
      store.insisted = placementState === 'unanswered'
    }
    const [tapped, at] = [checkout, page]
    await tapped.place(placementState === 'unanswered')
    const isSaid =
      tapped.problem || missingAnswers(tapped.answers).length || at.warning || at.showsCart
    if (!at.confirmed && !isSaid && !isBusy) found.add('silentButtons')
  }
  const actions: (() => unknown)[] = [
    tap,
    tap,
    () => [tap(), tap()],
    () => page.put(chance.one('barbera', 'rioja', 'cider'), chance.one(0, 1, 2, 3)),
    () => checkout.tip?.choose(chance.one(10, 15, 20), page.sdkCart.getSubTotal()),
    () => checkout.changeOfferTypeTo(chance.one('delivery', 'pick_up', 'shipping')),
    () => shopper.moveTo(chance.one(0, 1)),
    () => {
      page.temp_promo_code = chance.one('TEN', 'GONE', 'BIG')
      if (chance.one(true, false)) checkout.applyCoupon()
    },
    () => checkout.removeCoupon(),
    () => checkout.shippingOptionChanged(page.sdkCart.order.shippingOptions?.[chance.one(0, 1)]),
    () => checkout.setOrderOptions(checkout.tOptions.slice(0, chance.one(0, 1, 2))),
    () => chance.one(...(page.warning?.ways ?? [{ action() {} }])).action?.(),
    () => checkout.checkoutError && checkout.enter(),
    () => {
      const { offer_type } = page.sdkCart
      const bottles = page.sdkCart.getProductsList().map(line => [line.id, line.quantity] as never)
      clock.forget()
      placements = new Placement()
      open(offer_type, bottles)
    },
  ]
  for (let step = 0; step < 12 && !page.confirmed; step++) {
    if (page.showsCart) proceed()
    void chance.one(...actions)()
    checkout.follow()
    await clock.pass(chance.one(0, 300, 1_500, 10_000, LONG))
    checkout.follow()
  }

  await clock.pass(LONG)
  store.isWell = true
  for (let count = 0; count < 6 && !page.confirmed; count++) {
    if (page.showsCart) proceed()
    if (checkout.checkoutError) void checkout.enter()
    // What she can do about what she reads.
    page.temp_promo_code = ''
    if (page.sdkCart.promo_code !== 'TEN') checkout.removeCoupon()
    if (page.warning?.title === 'Schedule Delivery') page.warning.ways[0]?.action?.()
    if (page.sdkCart.isShipping() && !checkout.shippingOption)
      checkout.shippingOptionChanged(page.sdkCart.order.shippingOptions?.[0])
    checkout.follow()
    await clock.pass(LONG)
    void tap()
    await clock.pass(LONG)
  }
  if (!page.confirmed) found.add('noWay')
  if (store.otherThanShown) found.add('otherThanShown')
  if (store.untold > store.insistedOrders) found.add('doubleOrders')
  return [...found]
}

test('500 checkouts on bad days', async ({ task }) => {
  const patterns: Record<string, Wrong[]> = {}
  for (let seed = 1; seed <= CHECKOUTS; seed++) {
    const found = await shop(seed)
    if (found.length) patterns[`checkout ${seed}`] = found
    for (const fault of found) wrong[fault]++
  }
  Object.assign(task.meta, { wrong })
  expect(patterns).toEqual({})
})
