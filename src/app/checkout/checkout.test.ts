// @vitest-environment jsdom
import '../../../stand-ins/own-messages'
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import type { Backend } from '../../../stand-ins/backend/backend'
import { PROVIDENCE } from '../../../stand-ins/backend/shop/stores'
import { openBackend } from '../../../stand-ins/open-backend'
import { ADA, JUNES_HOME } from '../../../stand-ins/shoppers'
import { register } from '../../bridge/remote-function'
import { accepted } from '../../client/accepted'
import { orvix } from '../../client/orvix'
import { productOf } from '../../client/records/product'
import type { OfferType } from '../../client/records/search'
import { chosenPayment, payWithDefault } from '../../models/card-texts'
import { Cart } from '../../models/cart'
import { Customer } from '../../models/customer'
import { OrderMemory } from '../../models/order-memory'
import { Placement, placement } from '../../models/placement'
import { preferredOfferType } from '../../shopper/checkout/offer-types'
import { missingAnswers } from '../../shopper/checkout/payment-answers'
import { CustomerService } from '../../shopper/customer-service'
import { CustomerWidgetService } from '../../shopper/customer-widget-service'
import { onChange } from '../../tools/changes'
import { money } from '../../tools/money'
import { Checkout } from './checkout'
import type {
  CheckoutPopups,
  CheckoutShell,
  CheckoutWarning,
  ConfirmedOrder,
} from './checkout-shell'
import { tellOfLostOrder } from './lost-order'
import { OtherTabs } from './other-tabs'
import { deliveryWarning } from './warnings'

class Shell implements CheckoutShell, CheckoutPopups {
  sdkCart = new Cart('pick_up')
  storedCart?: Promise<void>
  customers = new CustomerService()
  sourceURL = 'https://cellar.example/'
  temp_promo_code = ''
  shippingOption = undefined
  warnings: CheckoutWarning[] = []
  isWarned = false
  orders: ConfirmedOrder[] = []
  /** What was in the cart when its page heard of the sale. */
  soldFrom = 0
  kept?: OfferType
  screen = 'payment'

  getMerchant = async (id: string) => (await accepted(orvix().merchants.getDetails(id)))!.merchant
  setOfferType(type: OfferType) {
    if (type !== this.sdkCart.offer_type) this.sdkCart = Cart.fromOldCart(type, this.sdkCart)
  }
  keepOfferType(type: OfferType) {
    this.kept = type
  }
  goToCheckout() {
    this.screen = 'cart'
  }
  reloadShopper() {
    void this.customers.getMerchantRelatedInfo({ id: PROVIDENCE })
  }
  openScheduler() {}
  warn(warning: CheckoutWarning) {
    this.warnings.push(warning)
    this.isWarned = true
    return () => {
      this.isWarned = false
    }
  }
  confirm(order: ConfirmedOrder) {
    this.orders.push(order)
    this.soldFrom = this.sdkCart.numberOfItems()
  }

  async add(id: string, quantity: number) {
    const search = { merchant_id: PROVIDENCE, ids: [id] }
    const [found] = (await accepted(orvix().products.list(search).on()))!
    const product = productOf(found!)
    const option = product.merchants?.[0]?.product_options?.[0]
    this.sdkCart.addProduct({ ...product, option }, quantity)
  }
}

let backend: Backend
let shell: Shell
let checkout: Checkout
beforeEach(async () => {
  backend = await openBackend()
  shell = new Shell()
  const ada = (await shell.customers.createUser(ADA, PROVIDENCE))!
  await shell.customers.addDeliveryAddress(ada, JUNES_HOME, { default_billing_address: true })
  await ada.addCreditCard('visa-4242-12-2031')
  payWithDefault(ada)
  await shell.add('vellorotta-barbera', 6)
  checkout = new Checkout(shell, shell)
})
afterEach(() => {
  vi.useRealTimers()
  vi.restoreAllMocks()
  return backend.close()
})

const placed = () => backend.shop.customers[0]!.orders.get(PROVIDENCE) ?? []

test('what shows is ordered, once, and leaves the cart', async () => {
  await checkout.enter()
  expect(checkout.bill.total?.value).toMatch(/^\$\d+\.\d\d$/)
  expect(checkout.form.scheduleTime).toBeDefined()
  shell.temp_promo_code = ' ' // No code.
  const taps = [checkout.placing.place(), checkout.placing.place(), checkout.placing.place()]
  await Promise.all(taps)
  expect([checkout.form.notice, checkout.checkoutError]).toEqual(['', ''])
  expect(placed()).toHaveLength(1)
  expect(shell.orders[0]!.lines).toMatchObject([{ id: 'vellorotta-barbera', quantity: 6 }])
  expect([shell.soldFrom, shell.sdkCart.numberOfItems()]).toEqual([6, 0])
})

test('a card that got lost at the sign-in is there when she pays', async () => {
  backend.faults.refuse('paymentMethods', { result: 1, description: 'Try later.' })
  const { customers } = shell
  await customers.customerLoggedIn(await Customer.fromCookie(PROVIDENCE), 'cookie')
  const payment = () => chosenPayment(customers.getCustomer()!)
  expect(payment()).toBe('')
  backend.faults.heal()
  await checkout.enter()
  await expect.poll(payment).toContain('4242')
})

test('a bottle that comes in from another window is on the bill before it is ordered', async () => {
  await checkout.enter()
  await shell.add('torrebruna-crianza', 1)
  await checkout.placing.place()
  expect([checkout.form.notice, placed().length]).toEqual([
    expect.stringContaining('has changed'),
    0,
  ])
  await checkout.placing.place()
  expect(placed()[0]?.single_product_orders).toHaveLength(2)
})

test.each<[string, (shop: Backend['shop'], option: string) => void]>([
  [
    'a discount has ended',
    (shop, id) => {
      shop.option('vellorotta-barbera', id).quantityDiscounts = []
    },
  ],
  [
    'a price has risen',
    (shop, id) => {
      shop.option('vellorotta-barbera', id).price += 1_00
    },
  ],
  [
    'store credit has been spent on another device',
    ({ customers: [ada] }) => ada!.credit.set(PROVIDENCE, 0),
  ],
])('when %s, the order waits until its shopper has seen the new total', async (_, happen) => {
  backend.shop.customers[0]!.credit.set(PROVIDENCE, 20_00)
  await shell.customers.getMerchantRelatedInfo({ id: PROVIDENCE })
  shell.customers.setStoreCredit(true)
  await checkout.enter()
  const before = checkout.bill.total?.value
  happen(backend.shop, shell.sdkCart.getProductsList()[0]!.option.option_id)
  await checkout.placing.place()
  expect([checkout.form.notice, placed().length]).toEqual([
    expect.stringContaining('has changed'),
    0,
  ])
  const shown = checkout.bill.total?.value
  expect(shown).not.toBe(before)
  await checkout.placing.place()
  expect(shown).toBe(money(placed()[0]?.total_amount))
})

test('a pick-up that has come near shows as "Now" before it is ordered for now', async () => {
  await checkout.enter()
  const times: unknown[] = []
  // As a screen does, which is drawn then.
  const stop = onChange(() => {
    checkout.follow()
    times.push(checkout.form.scheduleTime?.date)
  })
  // The moment comes when the order is under way, however long that takes.
  vi.useFakeTimers({ toFake: ['Date'] })
  const start = new Date(Date.now() + 3_700_000 + 200)
  checkout.form.times.choose({ start, end: start })
  const bill = backend.faults.hold('getTotal')
  const order = checkout.placing.place()
  await bill.arrived()
  expect(times).not.toContain('Now')
  vi.setSystemTime(Date.now() + 200)
  await expect.poll(() => times).toContain('Now')
  stop()
  bill.releaseAll()
  await order
  expect([checkout.form.notice, placed().length]).toEqual([
    expect.stringContaining('has changed'),
    0,
  ])
})

test('whoever leaves while her order is on its way hears what became of it', async () => {
  const said = () => expect.poll(() => document.body.textContent)
  await checkout.enter()
  backend.faults.refuse('placeOrder', { result: 20, description: 'The card was declined.' })
  const held = backend.faults.hold('placeOrder')
  const order = checkout.placing.place()
  await held.arrived()
  checkout.leave()
  held.releaseAll()
  await order
  await said().toContain('The card was declined.')

  checkout = new Checkout(shell, shell)
  await checkout.enter()
  const early = checkout.placing.place()
  checkout.leave()
  await early
  await said().toContain('Your order has not been placed')
})

test('whoever signs out while her order is on its way hears of its refusal', async () => {
  await checkout.enter()
  backend.faults.refuse('placeOrder', { result: 20, description: 'No money on that card.' })
  const held = backend.faults.hold('placeOrder')
  const order = checkout.placing.place()
  await held.arrived()
  await shell.customers.logout()
  await draw()
  held.releaseAll()
  await order
  await expect.poll(() => document.body.textContent).toContain('No money on that card.')
  expect(shell.screen).toBe('cart')
})

test('nobody is offered another way for an order that is out', async () => {
  shell.setOfferType('delivery')
  await shell.add('vellorotta-barbera', 1)
  await checkout.enter()
  expect(shell.isWarned).toBe(true)
  const held = backend.faults.hold('placeOrder')
  const order = checkout.placing.place()
  await held.arrived()
  expect(shell.isWarned).toBe(false)
  held.releaseAll()
  await order
})

test('whoever has left before the first bill is warned of nothing', async () => {
  shell.setOfferType('delivery')
  await shell.add('vellorotta-barbera', 1)
  const times = backend.faults.hold('getDeliveryTimes')
  const entered = checkout.enter()
  await times.arrived()
  checkout.leave()
  times.releaseAll()
  await entered
  expect(shell.isWarned).toBe(false)
})

test('after a lost answer only her own "Order again" sends another order', async () => {
  await checkout.enter()
  backend.faults.refuse('getOrderHistory', { result: 1 })
  backend.faults.break('placeOrder', 'dropped')
  await checkout.placing.place()
  backend.faults.heal()
  await checkout.placing.place()
  expect([checkout.placing.state, placed().length]).toEqual(['unanswered', 1])
  await checkout.placing.place(true)
  expect([checkout.placing.state, placed().length]).toEqual(['ready', 2])
})

test('a bottle that comes in while the phone’s wallet asks is not ordered unseen', async () => {
  await checkout.enter()
  const ada = shell.customers.getCustomer()!
  ada.cardChoice.val = 'applePay'
  const payWithApple = async () => {
    await shell.add('torrebruna-crianza', 1)
    ada.cardChoice.val = ada.creditCards[0]!.token
  }
  Object.assign(shell, { payments: { payWithApple } })
  await checkout.placing.place()
  expect([checkout.form.notice, placed().length]).toEqual([
    expect.stringContaining('has changed'),
    0,
  ])
})

test('an order never goes to the address before the one that she has just chosen', async () => {
  const ada = { ...shell.customers.getCustomer()! }
  const home = { ...ada.default_address, id: 'home' }
  const work = { ...home, id: 'work', street_address: '1 Main Street' }
  const customers = new CustomerWidgetService()
  customers.updateCustomer(ada)
  Object.assign(shell, { customers })
  shell.setOfferType('delivery')
  let isRefused = true
  register('Cart_editDeliveryAddress', async ({ address }) => {
    if (isRefused) throw new Error('Not now.')
    if (address.id === 'home') await new Promise(resolve => setTimeout(resolve, 300))
    customers.updateCustomer({ ...ada, default_address: address })
  })
  const choose = (address: typeof home) =>
    void customers.changeDeliveryAddress(ada, address).catch(() => {})
  await checkout.enter()
  for (const said of ['not been saved', 'has changed', 'has changed']) {
    choose(work)
    const order = checkout.placing.place()
    // At last she thinks of another one while the order waits for the first.
    if (checkout.form.customer.default_address?.id === 'work') choose(home)
    await order
    expect([checkout.form.notice, placed().length]).toEqual([expect.stringContaining(said), 0])
    isRefused = false
  }
  await checkout.placing.place()
  const [sent] = backend.requests.filter(({ operation }) => operation === 'placeOrder')
  expect(sent?.parameters.customer).toMatchObject({
    address: { street_address: home.street_address },
  })
})

test('an order waits for an address that the same window is still saving', async () => {
  shell.setOfferType('delivery')
  await checkout.enter()
  const held = backend.faults.hold('editDeliveryAddress')
  const ada = shell.customers.getCustomer()!
  void shell.customers.changeDeliveryAddress(ada, ada.default_address!, { apt: '4B' })
  await held.arrived()
  const order = checkout.placing.place()
  await new Promise(resolve => setTimeout(resolve, 50))
  expect(placed()).toHaveLength(0)
  held.releaseAll()
  await order
  expect([checkout.form.notice, placed().length]).toEqual([
    expect.stringContaining('has changed'),
    0,
  ])
})

test('what comes into the cart while an order is under way stays there', async () => {
  await checkout.enter()
  const held = backend.faults.hold('placeOrder')
  const order = checkout.placing.place()
  await held.arrived()
  await shell.add('vellorotta-barbera', 8)
  await shell.add('torrebruna-crianza', 1)
  held.releaseAll()
  await order
  expect(shell.orders).toHaveLength(1)
  expect(shell.sdkCart.getProductsList().map(({ quantity }) => quantity)).toEqual([2, 1])
})

test('what was ordered in one tab leaves the cart of the others, which keep all else', async () => {
  const tabs = [new Shell(), new Shell()] as const
  const [busy, loading] = tabs
  for (const tab of tabs) tab.customers = shell.customers
  await busy.add('vellorotta-barbera', 6)
  await busy.add('torrebruna-crianza', 1)
  busy.sdkCart.gift_name = 'Ada'
  let arrive = () => {}
  loading.storedCart = new Promise<void>(resolve => {
    arrive = resolve
  })
  const channel = new OtherTabs(shell)
  for (const tab of tabs) new OtherTabs(tab)
  await checkout.enter()
  await checkout.placing.place()
  channel.tell(shell.orders[0]!)
  channel.tell(shell.orders[0]!)
  await expect
    .poll(() => busy.sdkCart.getProductsList())
    .toMatchObject([{ id: 'torrebruna-crianza' }])
  expect(busy.sdkCart.gift_name).toBe('Ada')
  // Moved in that moment: a frame's page that starts anew has the cart of before.
  const moved = new Shell()
  moved.customers = shell.customers
  await moved.add('vellorotta-barbera', 6)
  const page = new OtherTabs(moved)
  page.catchUp()
  await new Promise(resolve => setTimeout(resolve, 10))
  expect(moved.sdkCart.numberOfItems()).toBe(6)
  sessionStorage.setItem('pellmora-ordered', 'an earlier order')
  page.catchUp()
  await expect.poll(() => moved.sdkCart.isCartEmpty()).toBe(true)
  // Asked for before the order, and late.
  await loading.add('vellorotta-barbera', 6)
  arrive()
  await expect.poll(() => loading.sdkCart.isCartEmpty()).toBe(true)
})

test('a note stays with its order while she looks for one more bottle, and goes with its address', async () => {
  await checkout.enter()
  shell.sdkCart.setOrderNote('Ring at the yard', false)
  checkout.leave()
  checkout = new Checkout(shell, shell)
  const ada = shell.customers.getCustomer()!
  ada.default_address = { ...ada.default_address, default_billing_address: false }
  await checkout.enter()
  expect(shell.sdkCart.order_note).toBe('Ring at the yard')
  ada.default_address = { ...JUNES_HOME, id: 'studio', order_note: 'Third floor' }
  checkout.follow()
  expect(shell.sdkCart.order_note).toBe('Third floor')
})

test('a tip of her own and what she has ticked stay with the cart, and go with the order', async () => {
  const extra = { key: 'wrapped' }
  await checkout.enter()
  checkout.form.tip!.chooseCustom('7.5', shell.sdkCart.getSubTotal())
  checkout.form.setOrderOptions([extra])
  checkout.leave()
  checkout = new Checkout(shell, shell)
  await checkout.enter()
  checkout.form.extras.tOptions = [extra]
  expect([checkout.form.tip?.isChosen('custom'), shell.sdkCart.getTip()]).toEqual([true, 7.5])
  expect(checkout.form.options).toEqual([extra])
  await checkout.placing.place()
  await checkout.placing.place()
  expect(placed()).toHaveLength(1)
  checkout = new Checkout(shell, shell)
  await shell.add('vellorotta-barbera', 6)
  await checkout.enter()
  expect([checkout.form.tip?.isChosen('custom'), checkout.form.options]).toEqual([false, []])
})

test('a cart that is emptied and filled again at once begins with the usual tip and extras', async () => {
  shell.setOfferType('delivery')
  await checkout.enter()
  const usual = [{ ...checkout.form.tip!.chosen }, shell.sdkCart.getTip(), checkout.form.options]
  expect(checkout.form.options).toMatchObject([{ required: true }])
  checkout.form.tip!.chooseCustom('7.5', shell.sdkCart.getSubTotal())
  const [line] = shell.sdkCart.getProductsList()
  shell.sdkCart.clear()
  shell.sdkCart.addProduct(line!, 6)
  await draw()
  await checkout.getTotal()
  expect([checkout.form.tip!.chosen, shell.sdkCart.getTip(), checkout.form.options]).toEqual(usual)
})

test('what is missing is marked, and told before anything is sent', async () => {
  await checkout.enter()
  shell.temp_promo_code = 'WELCOME'
  await checkout.getTotal()
  await checkout.placing.place()
  expect(checkout.form.notice).toContain('unapplied Promo Code')
  shell.customers.getCustomer()!.cardChoice = { type: null, val: null } as never
  await checkout.placing.place()
  expect([checkout.form.notice, placed().length]).toEqual(['', 0])
  expect(missingAnswers(checkout.form.answers)).toEqual(['payment'])
})

test('only the newest bill counts, and a failed one names its reason until something changes', async () => {
  await checkout.enter()
  const shown = checkout.bill.total?.value
  backend.faults.refuse('getTotal', { result: 3, description: 'This promo code is gone.' })
  shell.temp_promo_code = 'GONE'
  checkout.form.coupon.apply()
  await checkout.placing.place()
  expect([checkout.checkoutError, placed().length]).toEqual(['This promo code is gone.', 0])
  backend.faults.heal()
  checkout.form.coupon.remove()
  await checkout.placing.place()
  expect([checkout.checkoutError, checkout.bill.total?.value]).toEqual(['', shown])
  expect(placed()).toHaveLength(1)
})

test.each([
  ['a bill without a line', 'getTotal', null],
  ['times that are none', 'getPickupDays', 'soon'],
] as const)('%s is a failure with a way on, and never paid', async (_, operation, data) => {
  backend.faults.refuse(operation, { result: 0, data } as never)
  await checkout.enter()
  expect(checkout.checkoutError).not.toBe('')
  await checkout.placing.place()
  expect(placed()).toHaveLength(0)
  backend.faults.heal()
  await checkout.enter()
  expect([checkout.checkoutError, checkout.bill.total?.value]).toEqual(['', expect.any(String)])
})

test('where nobody delivers, another address or the counter helps, and asking again does not', async () => {
  const ada = shell.customers.getCustomer()!
  const city = { city: 'New York', state: 'NY', zipcode: '10001' }
  const office = { ...city, street_address: '12 Fifth Avenue' }
  await shell.customers.addDeliveryAddress(ada, office, { default: true })
  shell.setOfferType('delivery')
  await checkout.enter()
  expect(checkout).toMatchObject({
    isOutOfReach: true,
    checkoutError: expect.stringContaining('does not deliver'),
  })
  const home = ada.deliveryAddresses.find(({ city }) => city === JUNES_HOME.city)!
  await shell.customers.changeDeliveryAddress(ada, home, { default: true })
  await checkout.settled()
  expect(checkout).toMatchObject({ isOutOfReach: false, checkoutError: '' })
})

test('an order that no carrier takes is not paid', async () => {
  shell.setOfferType('shipping')
  const price_descriptors = [{ key: 'total_amount', title: 'Total', value: '$113.94' }]
  const data = { price_descriptors, shipping_options: null }
  backend.faults.refuse('getTotal', { result: 0, data } as never)
  await checkout.enter()
  await checkout.placing.place()
  expect([checkout.form.notice, placed().length]).toEqual([
    expect.stringContaining('no way to ship'),
    0,
  ])
})

test('times that could not be had can be asked for again', async () => {
  backend.faults.refuse('getPickupDays', { result: 3, description: 'The calendar is away.' })
  await checkout.enter()
  expect([checkout.form.times.problem, shell.sdkCart.pickup_days]).toEqual([
    'The calendar is away.',
    undefined,
  ])
  backend.faults.heal()
  await checkout.form.times.load()
  expect([checkout.form.times.problem, shell.sdkCart.pickup_days?.length]).toEqual([
    '',
    expect.any(Number),
  ])
})

test('a time that the store does not offer is answered by its next one', async () => {
  shell.setOfferType('delivery')
  const next = { start: '2031-03-06T17:00:00', end: '2031-03-06T18:00:00' }
  backend.faults.refuse('getTotal', { result: 14, description: 'Not now.' })
  await checkout.enter()
  shell.sdkCart.delivery_times = [next]
  await checkout.getTotal()
  const [warning] = shell.warnings.slice(-1)
  expect(warning?.ways[0]?.text).toBe('Deliver on: Mar 06<br>05:00PM - 06:00PM')
  backend.faults.heal()
  warning!.ways[0]!.action!()
  expect([shell.sdkCart.deliveryWindow, checkout.form.scheduleTime?.time]).toEqual([
    next,
    '5 PM - 6 PM',
  ])
})

test.each([
  [
    'the way to her costs something',
    { amount: 5.5 },
    ['Pay $5.5 delivery fee', 'Change to pick up'],
  ],
  ['an order is too small to be brought', { amount: 5, prevent_sale: true }, ['Change to pick up']],
  ['the store decides', { amount: 5, force_delivery_fee: true }, undefined],
  ['nothing can be picked up there', { amount: 5 }, ['Pay $5 delivery fee'], ['delivery']],
])('when %s', (_, fee, ways, offered = ['pick_up', 'delivery']) => {
  checkout.form.offerTypeOptions = offered as OfferType[]
  shell.setOfferType('delivery')
  shell.sdkCart.order.deliveryFee = fee
  const texts = deliveryWarning(checkout.form)?.ways.map(({ text }) => text)
  expect(texts).toEqual(ways && ['Add more products', ...ways])
})

test.each([
  ['delivery', ['pick_up', 'shipping'], 'pick_up'],
  ['pick_up', ['shipping'], 'shipping'],
  ['shipping', ['pick_up', 'delivery'], 'delivery'],
  ['shipping', ['delivery', 'shipping'], 'shipping'],
] as const)('a %s cart at a store with %s', (wanted, offered, type) => {
  expect(preferredOfferType(wanted, offered)).toBe(type)
})

test('an order that turns up after a reload is not placed again while the stored cart is on its way', async () => {
  await checkout.enter()
  const held = backend.faults.hold('placeOrder')
  void checkout.placing.place()
  await held.arrived()
  const { id = '' } = shell.customers.getCustomer()!
  const page = new Placement()
  let arrive = () => {}
  const storedCart = new Promise<void>(resolve => {
    arrive = resolve
  })
  const found = page.lookUp(id, PROVIDENCE, () => storedCart)
  await expect.poll(() => new OrderMemory(id, PROVIDENCE).open).toBeUndefined()
  expect(page.state(id, PROVIDENCE)).toBe('under way')
  arrive()
  expect(await found).toMatchObject({ result: 0 })
})

test('an order that the next page finds shows the address it went to, whichever is hers by now', async () => {
  const ada = shell.customers.getCustomer()!
  const studio = { ...JUNES_HOME, street_address: '7 Wharf Lane', apt: '' }
  await shell.customers.addDeliveryAddress(ada, studio, { default_delivery_address: true })
  const [, chosen] = ada.allAddresses
  ada.default_address = chosen!
  shell.setOfferType('delivery')
  await checkout.enter()
  const held = backend.faults.hold('placeOrder')
  void checkout.placing.place()
  await held.arrived()
  ada.default_address = ada.allAddresses[0]!
  const next = new Shell()
  next.customers = shell.customers
  const page = new Placement()
  vi.spyOn(placement(), 'lookUp').mockImplementation((...order) => page.lookUp(...order))
  await tellOfLostOrder(next, PROVIDENCE)
  expect(next.orders[0]?.answer.user?.delivery_address).toEqual(chosen)
})

/** What a screen does whenever it is drawn, for as long as that leads to anything. */
async function draw() {
  for (let count = 0; count < 10; count++) {
    checkout.follow()
    await new Promise(resolve => setTimeout(resolve, 10))
  }
}

test('a price that changes behind the last bill is told, and then paid', async () => {
  await checkout.enter()
  const { option } = shell.sdkCart.getProductsList()[0]!
  const bill = backend.faults.hold('getTotal')
  const order = checkout.placing.place()
  await bill.arrived()
  backend.shop.option('vellorotta-barbera', option.option_id).price += 1_00
  const prices = backend.faults.hold('merchants.search')
  bill.releaseAll()
  await prices.arrived()
  // She tries another way to order, which makes it another cart.
  shell.sdkCart = Cart.fromOldCart('pick_up', shell.sdkCart)
  prices.releaseAll()
  await order
  await draw()
  expect(checkout.form.notice).toContain('The price of')
  expect(shell.sdkCart.getProductsList()[0]?.price).toBe(19.99)
  await checkout.placing.place()
  expect([checkout.form.notice, placed().length]).toEqual(['', 1])
})

test('an order refused for its time says so until she acts, while new times come', async () => {
  await checkout.enter()
  backend.faults.refuse('placeOrder', { result: 14, description: 'We are closed then.' })
  const asked = () => backend.requests.filter(({ operation }) => operation === 'getPickupDays')
  const before = asked().length
  await checkout.placing.place()
  await draw()
  expect([checkout.form.notice, asked().length]).toEqual(['We are closed then.', before + 1])
})
