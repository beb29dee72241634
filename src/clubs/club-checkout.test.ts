// @vitest-environment jsdom
import '../../stand-ins/own-messages'
import { afterEach, beforeEach, expect, test } from 'vitest'
import type { Backend } from '../../stand-ins/backend/backend'
import { PROVIDENCE } from '../../stand-ins/backend/shop/stores'
import { openBackend } from '../../stand-ins/open-backend'
import { ADA, JUNES_HOME } from '../../stand-ins/shoppers'
import { dataOrThrow } from '../client/data-or-throw'
import { orvix } from '../client/orvix'
import type { OfferType } from '../client/records/search'
import { ensureCardChosen } from '../models/card-texts'
import type { Customer } from '../models/customer'
import { CustomerService } from '../shopper/customer-service'
import { ClubCheckout } from './club-checkout'
import type { ClubHost, NewSubscription } from './club-host'

class Host implements ClubHost {
  customers = new CustomerService()
  payments = { createCreditCardToken: async () => {} }
  sourceURL = 'https://cellar.example/'
  joined: NewSubscription[] = []
  opened: string[] = []
  hasLookedAgain = false

  getMerchant = async (id: string) =>
    (await dataOrThrow(orvix().merchants.getDetails(id)))!.merchant
  reloadShopper() {
    this.hasLookedAgain = true
  }
  openClub(screen: string) {
    this.opened.push(screen)
  }
  showNewMembership(subscription: NewSubscription) {
    this.joined.push(subscription)
  }
  continueShopping() {}
}

const asked = { merchantId: PROVIDENCE, club: { id: 'everyday-four', amount: 1 } }

let backend: Backend
let host: Host
let ada: Customer
beforeEach(async () => {
  backend = await openBackend()
  host = new Host()
  ada = (await host.customers.createUser(ADA, PROVIDENCE))!
  await ada.addCreditCard('visa-4242-12-2041')
  ensureCardChosen(ada)
})
afterEach(() => backend.close())

async function entered(type?: OfferType) {
  const checkout = new ClubCheckout(host, asked)
  await checkout.enter()
  if (type) checkout.changeOfferType(type)
  return checkout
}

const memberships = () => [...backend.shop.customers[0]!.subscriptions.values()]
const said = () => document.body.textContent

test('two taps make one member, for what the club costs today', async () => {
  await host.customers.addDeliveryAddress(ada, JUNES_HOME)
  const checkout = await entered()
  expect([checkout.offerTypes, checkout.currentOfferType]).toEqual([
    ['pick_up', 'delivery', 'shipping'],
    'delivery',
  ])
  await Promise.all([checkout.subscribe(), checkout.subscribe()])
  expect(memberships()).toMatchObject([{ offer_type: 'delivery', total_amount: 82.39 }])
  expect(host.joined).toMatchObject([
    { total_amount: 82.39, delivery_fee: 8.56, shipping_fee: 0, payment_method: '4242' },
  ])
  expect(checkout.prices.map(({ title, value }) => `${title} ${value}`)).toEqual([
    'Subtotal $69.00',
    'Delivery Fee $8.00',
    'Tax $5.39',
    'Total $82.39',
  ])
})

test('the bottles go to the address that their member has chosen last', async () => {
  await host.customers.addDeliveryAddress(ada, JUNES_HOME)
  const checkout = await entered()
  const moved = { ...JUNES_HOME, street_address: '3 Hope Street' }
  await host.customers.addDeliveryAddress(ada, moved, { default: true })
  await checkout.subscribe()
  expect(memberships()[0]?.address).toContain('3 Hope Street')
})

test.each<[OfferType, string]>([
  ['delivery', 'Please enter your delivery address'],
  ['shipping', 'Please enter your delivery address'],
  ['pick_up', ''],
])('without an address, %s: %s', async (type, problem) => {
  const checkout = await entered(type)
  await checkout.subscribe()
  expect(said()).toContain(problem)
  expect(memberships()).toHaveLength(problem ? 0 : 1)
})

test('a membership is paid with the default card, though a wallet was chosen for the cart', async () => {
  ada.cardChoice = { type: 'nonce', val: 'applePay', last_4: 'Apple Pay' }
  await (await entered('pick_up')).subscribe()
  expect(host.joined).toMatchObject([{ payment_method: '4242' }])
})

test('a membership whose answer is lost is found, and is not for sale any more', async () => {
  const checkout = await entered('pick_up')
  backend.faults.break('wineClubs.subscribe', 'dropped')
  await checkout.subscribe()
  expect([host.joined.length, memberships().length]).toEqual([1, 1])

  await entered()
  expect([host.opened, host.joined.length]).toEqual([['wineClubSubscriptionInfo'], 1])
})

test('whoever has gone on before her club has come is not led back to it', async () => {
  await (await entered('pick_up')).subscribe()
  const clubs = backend.faults.hold('wineClubs.getWineClubs')
  const checkout = new ClubCheckout(host, asked)
  const entering = checkout.enter()
  await clubs.waitForRequests()
  checkout.leave()
  clubs.releaseAll()
  await entering
  expect(host.opened).toEqual([])
})

test('whoever has joined on another device meanwhile is shown what she has, and pays once', async () => {
  const here = await entered('pick_up')
  const elsewhere = await entered('pick_up')
  await elsewhere.subscribe()
  const isSent = () =>
    backend.requests.filter(({ operation }) => operation === 'wineClubs.subscribe')
  // Another device knows nothing of what this one has done.
  localStorage.clear()
  await here.subscribe()
  expect([isSent().length, host.joined.length, host.opened]).toEqual([
    1,
    1,
    ['wineClubSubscriptionInfo'],
  ])
})

test('whoever has left a club can join it again, and is found also when that answer is lost', async () => {
  await (await entered('pick_up')).subscribe()
  backend.shop.customers[0]!.subscriptions.clear()
  const again = await entered('pick_up')
  backend.faults.break('wineClubs.subscribe', 'dropped')
  await again.subscribe()
  expect([host.joined.length, again.problem]).toEqual([2, ''])
})

test('nobody joins before the store has said how its bottles come', async () => {
  const store = backend.faults.hold('merchants.getDetails')
  const checkout = new ClubCheckout(host, asked)
  const entering = checkout.enter()
  await store.waitForRequests()
  await checkout.subscribe()
  expect(memberships()).toHaveLength(0)
  store.releaseAll()
  await entering
  expect(checkout.currentOfferType).toBe('delivery')
})

test('what the store refuses with is said, and the next try goes out', async () => {
  const checkout = await entered('pick_up')
  backend.faults.refuse('wineClubs.subscribe', { result: 8, description: 'The table is full.' })
  await checkout.subscribe()
  expect([checkout.problem, checkout.isBusy]).toEqual(['The table is full.', false])
  // It may also be that she is no longer signed in.
  expect(host.hasLookedAgain).toBe(true)
  backend.faults.heal()
  await checkout.subscribe()
  expect(host.joined).toHaveLength(1)
})
