// @vitest-environment jsdom
import '../../../../stand-ins/post-message'
import { beforeEach, expect, test } from 'vitest'
import type { MerchantRecord } from '../../../client/records/merchant'
import type { Customer } from '../../../models/customer'
import { customerService } from '../../../shopper/customer-service'
import { StoreCredit } from '../../../shopper/store-credit'
import { Router } from '../../../view/router'
import { appRouter, type PhoneScreens } from '../app-router'
import { appConfig } from '../config/app-config-service'
import { currentStore } from '../current-store'
import { phoneScreens } from '../phone-screens'
import { bottomMenu } from './bottom-menu'
import { sideMenu } from './side-menu'
import { getStoreCreditsText } from './store-credits-text'

appRouter.provide(() => new Router<PhoneScreens>(phoneScreens))
// A plain store without a wine club or referral program, so that a store set by one test doesn't
// change the tabs in the next.
beforeEach(() => {
  currentStore().merchant = { id: 'providence' }
})

const tabTitles = () =>
  sideMenu()
    .getTabs()
    .map(({ title }) => title)

// The first `tabTitles()` call comes before the sign-in, so the side menu service is already
// listening for shopper changes when June signs in.
test('the tabs depend on the store and on the shopper', () => {
  const june = { id: 'june' } as Customer
  customerService().markSignedOut()
  // This guest has never signed in, so `hasSignedOut` is false and the gift cards stay.
  expect(tabTitles()).toContain('Gift Cards')
  customerService().customerLoggedIn(june, 'cookie')
  currentStore().merchant = {
    id: 'providence',
    wine_club: { enabled: true, name: 'The Cellar Table' },
    referral_program: { enabled: true, amount: 10 },
  }
  // The wine club's name replaces the configured title, and an amount of 10 without a percentage
  // gives "Get $10". `arrayContaining` ignores the order and the other tabs.
  expect(tabTitles()).toEqual(expect.arrayContaining(['The Cellar Table', 'Get $10', 'Gift Cards']))
  // Without a customer, `hasBeenSignedIn` stays true while `loggedIn()` turns false, which hides
  // the gift cards. The next sign-in brings them back.
  customerService().updateCustomer(null)
  expect(tabTitles()).not.toContain('Gift Cards')
  customerService().customerLoggedIn(june, 'cookie')
  expect(tabTitles()).toContain('Gift Cards')

  // A percentage gives no title of its own, so the configured "Invite Friends" shows.
  currentStore().merchant = { id: 'newport', referral_program: { enabled: true, percentage: 5 } }
  expect(tabTitles()).toContain('Invite Friends')
  expect(tabTitles()).not.toContain('The Cellar Table')
})

test('the tab of the current screen is active', async () => {
  const activeTabs = () =>
    sideMenu()
      .getTabs()
      .filter(tab => tab.active)
      .map(({ name }) => name)
  // Several screens can belong to one tab, as both payment screens do to `checkout`, while `chat`
  // belongs to none.
  const cases: [keyof PhoneScreens, string[]][] = [
    ['core.products', ['core']],
    ['paymentForm', ['checkout']],
    ['creditCardForm', ['checkout']],
    ['register', ['profile']],
    ['favorites', ['favorites']],
    ['chat', []],
  ]
  for (const [screen, tabs] of cases) {
    // The cast only satisfies the type check, by giving `go` a single name instead of a union. The
    // real screen name is passed at run time.
    await appRouter().go(screen as 'chat')
    expect(activeTabs()).toEqual(tabs)
  }
})

test('the checkout has no bottom menu', async () => {
  // With the bottom menu turned on in the configuration, each `false` below must come from the
  // screen.
  appConfig().getParam('behaviorConfig').bottom_menu = true
  const isMenuShown: boolean[] = []
  for (const screen of ['core.views', 'paymentForm', 'addressForm'] as const) {
    await appRouter().go(screen)
    isMenuShown.push(bottomMenu().isShown())
  }
  expect(isMenuShown).toEqual([true, false, false])
})

// Every plain object inherits a property called `constructor`, so a lookup that doesn't check for
// own properties would find a function under this name.
test('a tab with an unknown name does nothing', async () => {
  await appRouter().go('core.views')
  sideMenu().switchTab('constructor')
  await Promise.resolve()
  expect(appRouter().current?.name).toBe('core.views')
})

test('the minimum of store credits shows until the shopper has enough to use them', () => {
  // Lets the test set the balance directly, without a signed-in shopper.
  class Credit extends StoreCredit {
    storeCreditOwner = { storeCredits: 0 }
  }
  const credit = new Credit()
  const text = (storeCredits: number, store: Partial<MerchantRecord>) => {
    credit.storeCreditOwner = { storeCredits }
    const minimum = { minimum_store_credit_amount: 10 }
    return getStoreCreditsText(credit, { id: 'providence', ...minimum, ...store })
  }
  const points = { store_credit_points_mode: true }
  // With a minimum of 10, a balance of 5 can't be used yet and shows both numbers, while 10
  // reaches the minimum and stands alone. In points mode the unit appears once, at the end; dollar
  // amounts each carry their sign. A balance of 0 gives no text at all.
  expect([text(5, points), text(10, points)]).toEqual(['5 / 10 Points', '10 Points'])
  expect([text(5, {}), text(10, {}), text(0, {})]).toEqual(['$5.00 / $10.00', '$10.00', undefined])
})
