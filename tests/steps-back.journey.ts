/*
 * Checks that the browser's back button undoes a shopper's steps in the shop, the cart and the
 * account, and that a list returns to its old place. `orderAndGoBack` holds the long journey once
 * and controls the browser through a `Phone`, which is either the `WebKit` driver or a Playwright
 * page that `drive` has wrapped. It measures the bottle's place before the product is opened and
 * compares with it after later steps back. The last test works on the Playwright page directly and
 * is about scrolling only.
 */
import type { Page } from 'playwright-core'
import { expect } from 'vitest'
import { findBrowser } from '../scripts/browser'
import { PROVIDENCE_ID } from '../stand-ins/backend/shop/stores'
import { addShopperJune, JUNES_EMAIL } from '../stand-ins/known-shopper'
import type { StandInServers } from '../stand-ins/servers'
import { SHOPPER_JUNE } from '../stand-ins/shoppers'
import { journey, phoneJourney } from './journey'
import { swipe } from './swipe'
import { buttonPath, PHONE_SIZE, WebKit } from './webkit'

/** Selects the page itself, and none of its frames. */
const PAGE = ''
const AGE_CHECK = 'pellmora-age-verification-iframe'
const SHOP = 'pellmora-store-front-iframe'
const CART = 'pellmora-cart-iframe'
const ACCOUNT = 'pellmora-customer-profile-iframe'
const BOTTLE = 'Kestrelfold Willamette Valley'

/**
 * `orderAndGoBack` may use only these methods. Another one has to be added here and to `drive`.
 */
type Phone = Pick<WebKit, 'goto' | 'go' | 'tap' | 'type' | 'waitForText' | 'run'>

/** Gives a page in Chromium the methods with which the journey controls WebKit. */
function drive(page: Page): Phone {
  const find = (frame: string) => (frame ? page.frameLocator(`#${frame}`) : page)
  return {
    goto: url => page.goto(url),
    // If only a panel closes, no page loads that `goBack` could wait for.
    go: async direction =>
      void (direction === 'back' ? page.goBack() : page.goForward()).catch(() => {}),
    tap: (frame, name) =>
      find(frame)
        .locator(`xpath=${buttonPath(name)}`)
        .first()
        .click(),
    type: (frame, placeholder, text) => find(frame).getByPlaceholder(placeholder).fill(text),
    waitForText: (frame, text) => find(frame).getByText(text).first().waitFor(),
    // The script is the text of a function's body: it needs `return` for a result and reads its
    // values from `arguments`. `evaluate` passes on a single value besides the element, so body
    // and values travel as a pair.
    run: (frame, script, ...args) =>
      find(frame)
        .locator('body')
        .evaluate((_, [body, values]) => new Function(body)(...values), [script, args] as const),
  }
}

/**
 * A shopper comes from a search result, orders a bottle, and goes back at each step. The site has a header that
 * stays, and text of its own below the shop.
 */
async function orderAndGoBack(phone: Phone, { site, backend }: StandInServers) {
  const june = addShopperJune(backend)
  delete backend.database.getStore(PROVIDENCE_ID).app_notification
  const goBack = () => phone.go('back')
  const waitUntilPanelCloses = () =>
    expect
      .poll(() => phone.run(PAGE, `return !document.querySelector('#pellmora-container.opened')`))
      .toBe(true)
  /** How far the bottle in the list is from the window's top, in px. */
  const findBottle = async () => {
    // Without the bottle this is NaN. The difference in `waitForBottleAt` is then NaN too, which
    // is never less than 5, so the poll goes on.
    const inFrame = await phone.run<number>(
      SHOP,
      `const found = document.evaluate(arguments[0], document, null, 9).singleNodeValue
        return found ? found.getBoundingClientRect().top : NaN`,
      buttonPath(BOTTLE),
    )
    const frameTop = `return document.getElementById('${SHOP}').getBoundingClientRect().top`
    // Within the frame, places count from the frame's top. If the bottle is at 1200 there and the
    // frame begins at -900, the bottle is 300 px below the window's top.
    return inFrame + (await phone.run<number>(PAGE, frameTop))
  }
  const waitForBottleAt = (place: number) =>
    expect.poll(async () => Math.abs((await findBottle()) - place)).toBeLessThan(5)

  const searchResult = `${site.origin.replace('127.0.0.1', 'localhost')}/shop/journal.html`
  await phone.goto(searchResult)
  await phone.goto(`${site.origin}/front/`)
  await phone.tap(AGE_CHECK, 'Yes')
  await phone.tap(SHOP, 'Wine')
  await phone.tap(SHOP, 'Red')
  await phone.waitForText(SHOP, BOTTLE)
  // A bottle found at 1100 px makes the page scroll by 800, which leaves it at 300. A smooth
  // scroll could still be moving when the place is measured.
  await phone.run(
    PAGE,
    'scrollBy({ top: arguments[0] - 300, behavior: "instant" })',
    await findBottle(),
  )
  const place = await findBottle()
  await phone.tap(SHOP, BOTTLE)
  await phone.tap(SHOP, 'Add To Cart')
  await phone.waitForText(SHOP, 'Added To Cart')

  await phone.tap(PAGE, 'Cart')
  await phone.waitForText(CART, 'Proceed to Checkout')
  await goBack()
  await waitUntilPanelCloses()
  // The first step back closed the cart's panel. This one leaves the product for the list.
  await goBack()
  await waitForBottleAt(place)

  await phone.tap(PAGE, 'Cart')
  await phone.tap(CART, 'Proceed to Checkout')
  await phone.tap(ACCOUNT, 'Continue with Email')
  await phone.type(ACCOUNT, 'Email *', JUNES_EMAIL)
  await goBack()
  await phone.tap(ACCOUNT, 'Continue with Email')
  // What was typed is still there.
  await phone.tap(ACCOUNT, 'Next')
  await phone.type(ACCOUNT, 'Password *', SHOPPER_JUNE.password)
  await phone.tap(ACCOUNT, 'Login')
  await phone.tap(CART, 'Change to pick up')
  await phone.tap(CART, 'Payment')
  await phone.waitForText(CART, 'New payment method')
  await goBack()
  // The payment's own button leads to the cart, and a step back from there closes the panel.
  await phone.tap(CART, 'Back')
  await phone.waitForText(CART, 'Proceed to Checkout')
  await goBack()
  await waitUntilPanelCloses()
  await phone.tap(PAGE, 'Cart')
  // The shopper is signed in by now, so the checkout goes on without the account's screens.
  await phone.tap(CART, 'Proceed to Checkout')
  await phone.tap(CART, 'Place Order')
  await phone.waitForText(CART, 'Thank you!')
  // All the steps back and forth must have led to one order, not to several.
  expect(june.orders.get(PROVIDENCE_ID)).toHaveLength(1)

  await goBack()
  await phone.waitForText(CART, 'The Cart Is Empty')
  await goBack()
  await waitUntilPanelCloses()
  await waitForBottleAt(place)
  // "Wine" and "Red" were two taps, but a single step back leads from the list to the shop's first
  // page.
  await goBack()
  await phone.waitForText(SHOP, 'Browse the shelves')
  await goBack()
  await expect.poll(() => phone.run(PAGE, 'return location.href')).toBe(searchResult)
}

phoneJourney(
  'on a phone, each step back undoes the last step, from a search result to an order',
  async ({ page, servers }) => {
    await page.setViewportSize(PHONE_SIZE)
    await orderAndGoBack(drive(page), servers)
  },
)

// The test is skipped where no WebKit is found, and the `!` below relies on that.
journey.skipIf(!findBrowser('webkit'))(
  'on a phone, each step back undoes the last step, from a search result to an order (in WebKit)',
  async ({ servers, onTestFinished }) => {
    const webkit = new WebKit()
    // Registered before `open`, so that the browser is also closed if opening it fails.
    onTestFinished(() => webkit.close())
    await webkit.open(findBrowser('webkit')!, PHONE_SIZE)
    await orderAndGoBack(webkit, servers)
  },
)

phoneJourney(
  'a step back leads to the same place in a list, also if the site scrolls later, until the shopper scrolls',
  async ({ page, servers }) => {
    await page.addInitScript(() => localStorage.setItem('ageVerified', 'true'))
    await page.goto(`${servers.site.origin}/front/`)
    const shop = page.frameLocator(`#${SHOP}`)
    const bottle = shop.getByRole('link', { name: BOTTLE })
    // A link without a box gives NaN, which equals no measured place, so a poll goes on.
    const findBottle = async () => Math.round((await bottle.boundingBox())?.y ?? Number.NaN)
    await shop.getByText('Explore All').tap()
    await page.evaluate(top => scrollBy(0, top - 300), await findBottle())
    const place = await findBottle()
    await bottle.tap()
    await shop.getByText('Add To Cart').waitFor()
    await page.goBack()
    await expect.poll(findBottle).toBe(place)
    // Long after the list has its old height, as on a slow phone.
    await page.waitForTimeout(500)
    // This scroll comes from the page and not from the shopper, so the list has to return to its
    // place.
    await page.evaluate(() => scrollTo(0, 0))
    await expect.poll(findBottle).toBe(place)

    // After the shopper's own swipe the place must no longer be kept. The bottle has to move up by
    // more than 100 px and stay there.
    await swipe(page, { x: 180, y: 500 }, { down: -200 })
    await expect.poll(findBottle).toBeLessThan(place - 100)
    await page.evaluate(async () => {
      document.body.append(document.createElement('hr'))
      for (let frame = 0; frame < 3; frame++) await new Promise(requestAnimationFrame)
    })
    // The new element changes the page's height, and three frames give the shop time to react. If
    // it still kept the old place, the bottle would have jumped back by now.
    expect(await findBottle()).toBeLessThan(place - 100)
  },
)
