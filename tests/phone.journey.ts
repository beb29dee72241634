/*
 * Tests the app from its first start to a paid order, and how it copes with refused payments,
 * scripts that fail to load, expired sessions and foreign sites that embed it. The repeated parts
 * of an order come from `shopperSteps`, whose functions each start on the screen where the one
 * before ended: buy, sign in, choose the pick-up, place the order. Whether an order really exists
 * is checked in the backend's record of the shopper.
 */
import type { Page } from 'playwright-core'
import { expect } from 'vitest'
import { PROVIDENCE_ID } from '../stand-ins/backend/shop/stores'
import { addShopperJune, JUNES_EMAIL } from '../stand-ins/known-shopper'
import { SHOPPER_JUNE } from '../stand-ins/shoppers'
import { phoneJourney } from './journey'

/** The steps that a shopper of the app repeats. */
const shopperSteps = (page: Page) => {
  const button = (name: string) => page.getByRole('button', { name, exact: true }).first()
  return {
    button,
    // Works only with an empty cart, because "Cart 1" is matched exactly. With a bottle already in
    // the cart, the button would show another number and the step would time out.
    async buyOne() {
      await button('Maison Delorvaux Brut Réserve').tap()
      await button('Add To Cart : Maison Delorvaux Brut Réserve').tap()
      await button('Cart 1').tap()
      await button('Proceed to Checkout').tap()
    },
    // Expects the choice of sign-in methods on the screen, and an address that already has an
    // account, since it continues with "Login".
    async signIn() {
      await button('Continue with Email').tap()
      await page.getByPlaceholder('Email *').fill(JUNES_EMAIL)
      await button('Next').tap()
      await page.getByPlaceholder('Password *').fill(SHOPPER_JUNE.password)
      await button('Login').tap()
    },
    // The fee disappears once the bill is for a pick-up, so the wait keeps the next step from
    // using the old bill.
    async pickUp() {
      await button('Change to pick up').tap()
      await page.getByText('Delivery Fee').waitFor({ state: 'hidden' })
    },
    async placeOrder() {
      // "Place Order" doesn't work until the bill shows.
      await page.locator('.payment-total .pm-figure').waitFor()
      await button('Place Order').tap()
    },
  }
}

phoneJourney(
  'a shopper starts the app for the first time, orders, and orders again with Apple Pay',
  async ({ page, servers }) => {
    const june = addShopperJune(servers.backend)
    const { button, buyOne, signIn, pickUp, placeOrder } = shopperSteps(page)
    await page.goto(`${servers.widgets.origin}/store_mobile/?native-shell=iOS`)
    await page.getByRole('dialog', { name: 'Are you over 21?' }).waitFor()
    await button('Yes').tap()
    await page.getByText('Enable Notification?').waitFor()
    await button('No').tap()
    // A moment later a pop-up with the store's news opens.
    await button('Close').tap()
    await buyOne()
    await signIn()
    await pickUp()
    // The phone number is whole also with texts twice as large.
    const isNumberCut = await page.getByPlaceholder('Add Number').evaluate(field => {
      const { style } = document.documentElement
      style.setProperty('text-size-adjust', '200%')
      const { scrollWidth, clientWidth } = field
      style.removeProperty('text-size-adjust')
      return scrollWidth > clientWidth
    })
    expect(isNumberCut).toBe(false)
    await placeOrder()
    await page.getByText('Thank you!').waitFor()
    await button('Done').tap()
    // Leads back to the home screen, where `buyOne` has to start.
    await button('Back').tap()

    // The app remembers the pick-up. If the backend refuses an order that the shopper has approved with Apple
    // Pay, the next try doesn't ask for the approval again.
    await buyOne()
    // Opens the choice of payment methods at the saved card, and the next tap switches to Apple
    // Pay.
    await page.getByText('Visa ****4242').tap()
    await button('Apple Pay').tap()
    // The refusal has to be in place before the order is sent. It lasts until `heal()`, so the
    // first attempt fails after the approval with "Pay".
    servers.backend.faults.refuse('placeOrder', {
      result: 20,
      description: 'The card was declined.',
    })
    await placeOrder()
    await button('Pay').tap()
    await page.getByText('The card was declined.').waitFor()
    servers.backend.faults.heal()
    // No tap on "Pay" follows this time. If the app asked for the approval again, the thanks
    // wouldn't appear and the test would time out.
    await placeOrder()
    await page.getByText('Thank you!').waitFor()
    // Two orders: the first one and the repeated one. The refused attempt has left none.
    expect(june.orders.get(PROVIDENCE_ID)).toHaveLength(2)
  },
)

phoneJourney(
  'the app and the store’s news show although scripts fail to load once, and a menu that doesn’t load is readable',
  async ({ page: fixturePage, servers }) => {
    // The missing scripts cause errors. On `fixturePage`, which reports all errors, they would fail the test.
    const page = await fixturePage.context().newPage()
    // With `times: 1` only the first request for each script is aborted, and a second one gets
    // through. The routes must exist before the app is opened, or the first requests would escape
    // them.
    for (const script of ['**/page-start.js', '**/libraries.js', '**/*-messages-from-store.js'])
      await page.route(script, script => script.abort(), { times: 1 })
    // This route has no limit, so the menu's script fails at each attempt and the error with "Try
    // again" stays.
    await page.route('**/*side-menu-rows.js', script => script.abort())
    await page.goto(`${servers.widgets.origin}/store_mobile/`)
    await page.getByRole('dialog', { name: 'Are you over 21?' }).waitFor()

    const { button } = shopperSteps(page)
    await button('Yes').tap()
    // The store's news open although their script has failed once.
    await button('Close').tap()
    await button('Menu').tap()
    await button('Try again').waitFor()
    const panel = page.locator('.app-menu-layer > *')
    // The panel needs its own background even without its rows. A transparent one would let the
    // screen behind shine through the message.
    const color = await panel.evaluate(panel => getComputedStyle(panel).backgroundColor)
    expect(color).toBe('rgb(255, 255, 255)')
  },
)

phoneJourney(
  'after an expired session the shopper signs in again, and the cart is unchanged',
  async ({ page, servers }) => {
    const june = addShopperJune(servers.backend)
    const { button, buyOne, signIn, pickUp, placeOrder } = shopperSteps(page)
    await page.goto(`${servers.widgets.origin}/store_mobile/`)
    await button('Yes').tap()
    await button('Close').tap()
    await buyOne()
    await signIn()
    await pickUp()
    // Ends the session while the checkout is still open, so the app learns of it only when it
    // sends the order.
    await page.context().clearCookies()
    await placeOrder()
    await page.locator('.pm-popup').getByText('Please sign in first.').waitFor()
    await button('ok').tap()
    await button('Proceed to Checkout').tap()
    // The pick-up isn't chosen again after this sign-in, because the order continues with the
    // earlier choice.
    await signIn()
    await placeOrder()
    await page.getByText('Thank you!').waitFor()
    // The attempt without a session must not have created an order, so there is exactly one.
    expect(june.orders.get(PROVIDENCE_ID)).toHaveLength(1)
  },
)

phoneJourney(
  'a site that shows the app in a frame cannot read the shopper’s data',
  async ({ page, servers }) => {
    const address = `${servers.widgets.origin}/store_mobile/`
    // Opens the site and replaces its content with a frame that shows the app. The address is
    // handed over as an argument because the inner function runs in the browser.
    const showIn = async (site: string) => {
      await page.goto(site)
      await page.evaluate(address => {
        const frame = document.createElement('iframe')
        frame.src = address
        document.body.replaceChildren(frame)
      }, address)
    }
    // Both names reach the same server, but browsers treat them as different origins. That gives a
    // second site without a second server.
    const unlistedSite = servers.site.origin.replace('127.0.0.1', 'localhost')
    // Starts to listen before the page opens, because the message could otherwise come too early
    // to be noticed.
    const refused = page.waitForEvent('console', line => line.text().includes('not on the list'))
    await showIn(unlistedSite)
    await refused
    const app = page.frameLocator('iframe')
    // `count()` doesn't wait, so it is read only after the refusal has been reported.
    expect(await app.locator('main').count()).toBe(0)

    await showIn(servers.site.origin)
    await app.getByRole('button', { name: 'Yes' }).click()
    const answers = await page.evaluate(async () => {
      const answers: string[] = []
      // Collects the type of each message and finishes with the answer to the last question.
      // Messages to one frame arrive in the order in which they were sent, so the app has received
      // the two questions about data before that one.
      const isAnswered = new Promise(resolve =>
        addEventListener('message', ({ data }) => {
          answers.push(data.type)
          if (data.type.includes('changeLogoData')) resolve(answers)
        }),
      )
      const ask = (name: string, inner_data?: object) =>
        frames[0]!.postMessage(
          { type: `pellmora:${name}_request`, data: { inner_data, request_id: 'one' } },
          '*',
        )
      ask('Customer_getCustomer')
      ask('Cart_getCartContent')
      ask('changeLogoData', { name: 'The Harbour Cellar' })
      await isAnswered
      return answers
    })
    // The permitted request must also take effect, so the new name has to show in the app.
    await app.getByRole('heading', { name: 'The Harbour Cellar' }).waitFor()
    // Even on a listed site, the questions about the customer and the cart get no answer. The
    // ending `_one` is the ID that was sent with the request.
    expect(answers).toEqual(['pellmora:changeLogoData_response_one'])
  },
)
