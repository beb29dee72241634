import { expect } from 'vitest'
import { findBrowser } from '../scripts/browser'
import { PROVIDENCE_ID } from '../stand-ins/backend/shop/stores'
import { addShopperJune, JUNES_EMAIL } from '../stand-ins/known-shopper'
import { SHOPPER_JUNE } from '../stand-ins/shoppers'
import { journey } from './journey'
import { WebKit } from './webkit'

/** Selects the page itself, and none of its frames. */
const NO_FRAME = ''
/**
 * These are bare ids without `#`: `WebKit` adds that itself for its selector, and also passes the
 * id to `getElementById`.
 */
const AGE_CHECK = 'pellmora-age-verification-iframe'
const COOKIE_NOTICE = 'pellmora-cookie-warning-iframe'
const SHOP = 'pellmora-store-front-iframe'
const CART = 'pellmora-cart-iframe'
const ACCOUNT = 'pellmora-customer-profile-iframe'

/**
 * Without a driver all journeys here are skipped, which is why their bodies can use `driver!`.
 */
const driver = findBrowser('webkit')

/**
 * Signs June in at a frame that already offers the choice of sign-in, or at the page itself if
 * `frame` is empty. Each step finds its element only once the step before has brought up the next
 * screen. The placeholders must match in full, including the ` *`.
 */
async function signIn(webkit: WebKit, frame: string) {
  await webkit.tap(frame, 'Continue with Email')
  await webkit.type(frame, 'Email *', JUNES_EMAIL)
  await webkit.tap(frame, 'Next')
  await webkit.type(frame, 'Password *', SHOPPER_JUNE.password)
  await webkit.tap(frame, 'Login')
}

journey.skipIf(!driver)(
  'a shopper whose browser blocks cookies in frames allows them and pays (in WebKit)',
  async ({ servers, onTestFinished }) => {
    const june = addShopperJune(servers.backend)
    delete servers.backend.database.getStore(PROVIDENCE_ID).app_notification
    const webkit = new WebKit()
    // Registered before `open`, so that the virtual screen and the driver are also stopped if
    // opening fails halfway.
    onTestFinished(() => webkit.close())
    await webkit.open(driver!)
    // Our frames come from 127.0.0.1. For a browser `localhost` is another site, so it blocks their cookies.
    const site = servers.site.origin.replace('127.0.0.1', 'localhost')
    await servers.allowFramesOn(site)

    await webkit.goto(`${site}/shop/`)
    await webkit.tap(AGE_CHECK, 'Yes')
    // `tap` accepts the beginning of a button's text or its exact `aria-label`.
    await webkit.tap(COOKIE_NOTICE, 'close-cookie-warning')
    await webkit.tap(SHOP, 'Cutbank Hollow')
    // `go` doesn't look at the frame's content, so the product has to be open before the step
    // back. Otherwise the step could start from the list.
    await webkit.waitForText(SHOP, 'Add To Cart')
    await webkit.go('back')
    await webkit.waitForText(SHOP, 'Browse the shelves')
    await webkit.go('forward')
    await webkit.tap(SHOP, 'Add To Cart')
    // The page is left right after this, so the bottle must be in the cart first.
    await webkit.waitForText(SHOP, 'Added To Cart')
    // Without cookies the backend doesn't recognise the shopper. The next page finds the cart in the
    // browser's own storage.
    await webkit.goto(`${site}/shop/`)
    await webkit.tap(NO_FRAME, 'Cart')
    await webkit.waitForText(CART, 'Cutbank Hollow')
    await webkit.tap(CART, 'Proceed to Checkout')

    await signIn(webkit, ACCOUNT)
    // This tap makes a window open. The next one happens in that window, where `NO_FRAME` means
    // the window's own page. Afterwards the driver returns to the shop's window, so that `CART`
    // can be found again.
    await webkit.tap(ACCOUNT, 'Allow cookies')
    await webkit.runWhenWindowOpens(() => webkit.tap(NO_FRAME, 'Allow cookies'))

    // This button is in the warning about the delivery fee, which covers all other buttons.
    await webkit.tap(CART, 'Change to pick up')
    await webkit.waitForText(CART, 'Delivery Fee', false)
    await webkit.tap(CART, 'Place Order')
    await webkit.waitForText(CART, 'Thank you!')
    // Exactly one: a second order fails the journey, and so does a missing entry for the store.
    expect(june.orders.get(PROVIDENCE_ID)).toHaveLength(1)
  },
)

journey.skipIf(!driver)(
  'a shopper buys a bottle in the phone app (in WebKit, which iPhones use)',
  async ({ servers, onTestFinished }) => {
    const june = addShopperJune(servers.backend)
    delete servers.backend.database.getStore(PROVIDENCE_ID).app_notification
    const webkit = new WebKit()
    onTestFinished(() => webkit.close())
    await webkit.open(driver!)

    // The shop is the page itself here, not a frame in another site. So every step uses
    // `NO_FRAME`, and no step has to allow cookies.
    await webkit.goto(`${servers.widgets.origin}/store_mobile/`)
    await webkit.tap(NO_FRAME, 'Yes')
    await webkit.tap(NO_FRAME, 'Cutbank Hollow')
    await webkit.tap(NO_FRAME, 'Add To Cart')
    await webkit.tap(NO_FRAME, 'cart-button')
    await webkit.tap(NO_FRAME, 'Proceed to Checkout')
    await signIn(webkit, NO_FRAME)
    await webkit.tap(NO_FRAME, 'Change to pick up')
    await webkit.waitForText(NO_FRAME, 'Delivery Fee', false)
    await webkit.tap(NO_FRAME, 'Place Order')
    await webkit.waitForText(NO_FRAME, 'Thank you!')
    expect(june.orders.get(PROVIDENCE_ID)).toHaveLength(1)
  },
)

journey.skipIf(!driver)(
  'a page on the way back has the newest cart, and after a sign-out nothing of the shopper (in WebKit, which shows it again as it was left)',
  async ({ servers, onTestFinished }) => {
    const june = addShopperJune(servers.backend)
    const webkit = new WebKit()
    onTestFinished(() => webkit.close())
    await webkit.open(driver!)
    const journal = `${servers.site.origin}/shop/journal.html`
    // Asks the backend, not the page, so that the journey only moves on once a bottle is really
    // stored. While June has no cart at this store the length is undefined, and the poll goes on.
    const waitForStoredBottles = (count: number) =>
      expect.poll(() => june.carts.get(PROVIDENCE_ID)?.length).toBe(count)

    await webkit.goto(journal)
    await webkit.tap(NO_FRAME, 'Profile')
    await signIn(webkit, ACCOUNT)
    await webkit.waitForText(ACCOUNT, SHOPPER_JUNE.name)
    await webkit.tap(ACCOUNT, 'Close')
    await webkit.tap(NO_FRAME, '$18.99')
    await waitForStoredBottles(1)
    // The query gives the same page another address, so the first one stays behind it in the
    // history.
    await webkit.goto(`${journal}?next`)
    await webkit.tap(NO_FRAME, '$21.99')
    await waitForStoredBottles(2)
    await webkit.go('back')
    // This page was left when one bottle was stored, and the second was added on the page after
    // it. Its cart has to show the newer state.
    await webkit.tap(NO_FRAME, 'Cart')
    await webkit.waitForText(CART, 'Vermentino')
    await webkit.tap(CART, 'Close')
    await webkit.tap(NO_FRAME, '$15.99')
    // The page must add to the newest cart: 2 + 1 = 3. Saving the cart it was left with, plus this
    // bottle, would give 2.
    await waitForStoredBottles(3)

    await webkit.goto(`${journal}?next`)
    await webkit.tap(NO_FRAME, 'Profile')
    await webkit.tap(ACCOUNT, 'Logout')
    // The sign-out has to be complete before the step back, or the earlier page could still find
    // June signed in.
    await webkit.waitForText(ACCOUNT, 'Continue with Email')
    await webkit.tap(ACCOUNT, 'Close')
    await webkit.go('back')
    await webkit.tap(NO_FRAME, 'Profile')
    await webkit.waitForText(ACCOUNT, 'Continue with Email')
  },
)
