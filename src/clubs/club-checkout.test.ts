// @vitest-environment jsdom
import '../../stand-ins/post-message'
import { afterEach, beforeEach, expect, test } from 'vitest'
import type { Backend } from '../../stand-ins/backend/backend'
import { PROVIDENCE_ID } from '../../stand-ins/backend/shop/stores'
import { HOME_ADDRESS, SHOPPER_ADA } from '../../stand-ins/shoppers'
import { startTestBackend } from '../../stand-ins/start-test-backend'
import { dataOrThrow } from '../client/data-or-throw'
import { orvix } from '../client/orvix'
import type { OfferType } from '../client/records/search'
import { ensureCardChosen } from '../models/card-texts'
import type { Customer } from '../models/customer'
import { CustomerService } from '../shopper/customer-service'
import { ClubCheckout } from './club-checkout'
import type { ClubHost, NewSubscription } from './club-host'

/**
 * A host that opens no screens but records what the checkout asks of it. Each test gets a new one,
 * so the lists start empty.
 */
class TestPage implements ClubHost {
  customerService = new CustomerService()
  cardActions = { createCreditCardToken: async () => {} }
  sourceURL = 'https://cellar.example/'
  newSubscriptions: NewSubscription[] = []
  openedScreens: string[] = []
  hasReloadedAccount = false

  /**
   * Goes through the real client, so that a test can hold back the store's record at the backend.
   */
  getMerchant = async (id: string) =>
    (await dataOrThrow(orvix().merchants.getDetails(id)))!.merchant
  reloadShopper() {}
  async reloadAccount() {
    this.hasReloadedAccount = true
    return true
  }
  openClubScreen(screen: string) {
    this.openedScreens.push(screen)
  }
  showNewMembership(subscription: NewSubscription) {
    this.newSubscriptions.push(subscription)
  }
  continueShopping() {}
}

const clubToJoin = { merchantId: PROVIDENCE_ID, club: { id: 'everyday-four', amount: 1 } }

let backend: Backend
let page: TestPage
let ada: Customer
// The order matters: the shopper is created at the running backend, then gets a card, and only
// then can that card be chosen. There is no address yet; tests that need one add it.
beforeEach(async () => {
  backend = await startTestBackend()
  page = new TestPage()
  ada = (await page.customerService.createUser(SHOPPER_ADA, PROVIDENCE_ID))!
  await ada.addCreditCard('visa-4242-12-2041')
  ensureCardChosen(ada)
})
afterEach(() => backend.close())

/**
 * Each call acts like opening the screen anew for the same shopper and host. The new bill after
 * `changeOfferType` isn't awaited, because `subscribe` sets the selection again and waits for it.
 */
async function loadCheckout(type?: OfferType) {
  const checkout = new ClubCheckout(page, clubToJoin)
  await checkout.loadClub()
  if (type) checkout.changeOfferType(type)
  return checkout
}

/**
 * Reads the backend's own data, so a membership counts even if its answer never reached the page.
 */
const memberships = () => [...backend.database.customers[0]!.clubMemberships.values()]
const pageText = () => document.body.textContent

test('two taps make only one membership', async () => {
  await page.customerService.addDeliveryAddress(ada, HOME_ADDRESS)
  const checkout = await loadCheckout()
  // Delivery is chosen although pickup comes first in the list. Shipping is last because the
  // club's own setting adds it after the store's types.
  expect([checkout.offerTypes, checkout.currentOfferType]).toEqual([
    ['pick_up', 'delivery', 'shipping'],
    'delivery',
  ])
  // The first call sets `isJoining` before it awaits anything, so the second one finds the
  // checkout busy and returns.
  await Promise.all([checkout.subscribe(), checkout.subscribe()])
  expect(memberships()).toMatchObject([{ offer_type: 'delivery', total_amount: 82.39 }])
  // The bill below adds up: 69.00 + 8.00 + 5.39 = 82.39. The fee of 8.56 is 8.00 plus 7%, the same
  // rate that makes 5.39 of 77.00.
  expect(page.newSubscriptions).toMatchObject([
    { total_amount: 82.39, delivery_fee: 8.56, shipping_fee: 0, payment_method: '4242' },
  ])
  expect(checkout.billRows.map(({ title, value }) => `${title} ${value}`)).toEqual([
    'Subtotal $69.00',
    'Delivery Fee $8.00',
    'Tax $5.39',
    'Total $82.39',
  ])
})

test('the membership has the address that the shopper has chosen last', async () => {
  await page.customerService.addDeliveryAddress(ada, HOME_ADDRESS)
  const checkout = await loadCheckout()
  const moved = { ...HOME_ADDRESS, street_address: '3 Hope Street' }
  // The bill was loaded with the first address's id. Only the new selection that `subscribe` makes
  // before it confirms brings in this one.
  await page.customerService.addDeliveryAddress(ada, moved, { default: true })
  await checkout.subscribe()
  expect(memberships()[0]?.address).toContain('3 Hope Street')
})

test.each<[OfferType, string]>([
  ['delivery', 'Please enter your delivery address'],
  ['shipping', 'Please enter your delivery address'],
  ['pick_up', ''],
])('without an address, joining with %s says “%s”', async (type, problem) => {
  const checkout = await loadCheckout(type)
  await checkout.subscribe()
  // Every text contains the empty string, so for pickup only the count of memberships below proves
  // something.
  expect(pageText()).toContain(problem)
  expect(memberships()).toHaveLength(problem ? 0 : 1)
})

test('a membership is paid with the default card, even if the cart is paid with Apple Pay', async () => {
  // Has to come before the checkout loads, because loading the form is what replaces a choice that
  // can't pay for a subscription.
  ada.cardChoice = { type: 'nonce', val: 'applePay', last_4: 'Apple Pay' }
  await (await loadCheckout('pick_up')).subscribe()
  expect(page.newSubscriptions).toMatchObject([{ payment_method: '4242' }])
})

test('a membership whose answer was lost can’t be bought again', async () => {
  const checkout = await loadCheckout('pick_up')
  // The backend still carries out a “dropped” request and only its answer is lost, as the one
  // membership below shows. The purchase finds that membership by itself, so the confirmation
  // opens as usual.
  backend.faults.break('wineClubs.subscribe', 'dropped')
  await checkout.subscribe()
  expect([page.newSubscriptions.length, memberships().length]).toEqual([1, 1])

  // The shopper is a member by now, so loading opens the membership's screen instead of preparing
  // a form.
  await loadCheckout()
  expect([page.openedScreens, page.newSubscriptions.length]).toEqual([
    ['wineClubSubscriptionInfo'],
    1,
  ])
})

test('a shopper who leaves before the club has loaded is not led back to it', async () => {
  // Without this membership, loading would open no screen in any case, and the test would prove
  // nothing.
  await (await loadCheckout('pick_up')).subscribe()
  const clubs = backend.faults.holdAnswers('wineClubs.getWineClubs')
  const checkout = new ClubCheckout(page, clubToJoin)
  const loading = checkout.loadClub()
  await clubs.waitForRequests()
  checkout.leaveScreen()
  clubs.releaseAll()
  await loading
  expect(page.openedScreens).toEqual([])
})

test('a shopper who has joined on another device pays only once', async () => {
  // Both checkouts load before either joins, so this one doesn't know of the membership when its
  // shopper taps.
  const here = await loadCheckout('pick_up')
  const elsewhere = await loadCheckout('pick_up')
  await elsewhere.subscribe()
  const subscribeRequests = () =>
    backend.requests.filter(({ operation }) => operation === 'wineClubs.subscribe')
  // Without the stored data, this page behaves like another device.
  localStorage.clear()
  await here.subscribe()
  // The single request and the single confirmation come from `elsewhere`. This checkout notices
  // the membership before it sends anything, and shows it.
  expect([subscribeRequests().length, page.newSubscriptions.length, page.openedScreens]).toEqual([
    1,
    1,
    ['wineClubSubscriptionInfo'],
  ])
})

test('a shopper who has left a club can join it again, even if the answer is lost', async () => {
  await (await loadCheckout('pick_up')).subscribe()
  // Ends the membership at the backend only. What the browser has stored about the first purchase
  // stays, and must not be taken for the second one.
  backend.database.customers[0]!.clubMemberships.clear()
  const again = await loadCheckout('pick_up')
  backend.faults.break('wineClubs.subscribe', 'dropped')
  await again.subscribe()
  expect([page.newSubscriptions.length, again.joinProblem]).toEqual([2, ''])
})

test('a shopper can’t join a club before the store’s record has loaded', async () => {
  const store = backend.faults.holdAnswers('merchants.getDetails')
  const checkout = new ClubCheckout(page, clubToJoin)
  const loading = checkout.loadClub()
  await store.waitForRequests()
  // The purchase is created only after the store's record and the prices have loaded. Until then,
  // `subscribe` returns without a request or a message.
  await checkout.subscribe()
  expect(memberships()).toHaveLength(0)
  store.releaseAll()
  await loading
  expect(checkout.currentOfferType).toBe('delivery')
})

test('after a refusal the shopper can try again', async () => {
  const checkout = await loadCheckout('pick_up')
  backend.faults.refuse('wineClubs.subscribe', { result: 8, description: 'The table is full.' })
  await checkout.subscribe()
  expect([checkout.joinProblem, checkout.isBusy]).toEqual(['The table is full.', false])
  // The refusal may mean that the shopper is no longer signed in.
  expect(page.hasReloadedAccount).toBe(true)
  backend.faults.heal()
  // A refusal is an answer, so unlike after a lost one, this try needs no `again`.
  await checkout.subscribe()
  expect(page.newSubscriptions).toHaveLength(1)
})
