import { expect } from 'vitest'
import { findBrowser } from '../scripts/browser'
import { PROVIDENCE } from '../stand-ins/backend/shop/stores'
import { addJune, JUNES_EMAIL } from '../stand-ins/known-shopper'
import { JUNE } from '../stand-ins/shoppers'
import { journey } from './journey'
import { WebKit } from './webkit'

const PAGE = ''
const GATE = 'pellmora-age-verification-iframe'
const NOTICE = 'pellmora-cookie-warning-iframe'
const SHOP = 'pellmora-store-front-iframe'
const CART = 'pellmora-cart-iframe'
const ACCOUNT = 'pellmora-customer-profile-iframe'

const driver = findBrowser('webkit')

journey.skipIf(!driver)(
  'a shopper whose browser blocks cookies in frames allows them and pays (in WebKit)',
  async ({ world, onTestFinished }) => {
    const june = addJune(world.backend)
    delete world.backend.shop.store(PROVIDENCE).app_notification
    const webkit = new WebKit()
    onTestFinished(() => webkit.close())
    await webkit.open(driver!)
    // The frames come from 127.0.0.1. For a browser `localhost` is another site.
    const site = world.site.origin.replace('127.0.0.1', 'localhost')
    await world.listSite(site)

    await webkit.goto(`${site}/shop/`)
    await webkit.tap(GATE, 'Yes')
    await webkit.tap(NOTICE, 'close-cookie-warning')
    await webkit.tap(SHOP, 'Cutbank Hollow')
    await webkit.sees(SHOP, 'Add To Cart')
    await webkit.go('back')
    await webkit.sees(SHOP, 'Browse the shelves')
    await webkit.go('forward')
    await webkit.tap(SHOP, 'Add To Cart')
    await webkit.sees(SHOP, 'Added To Cart')
    // Without cookies only the browser itself can restore the cart on the next page.
    await webkit.goto(`${site}/shop/`)
    await webkit.tap(PAGE, 'Cart')
    await webkit.sees(CART, 'Cutbank Hollow')
    await webkit.tap(CART, 'Proceed to Checkout')

    await webkit.tap(ACCOUNT, 'Continue with Email')
    await webkit.type(ACCOUNT, 'Email *', JUNES_EMAIL)
    await webkit.tap(ACCOUNT, 'Next')
    await webkit.type(ACCOUNT, 'Password *', JUNE.password)
    await webkit.tap(ACCOUNT, 'Login')
    await webkit.tap(ACCOUNT, 'Allow cookies')
    await webkit.inNewWindow(() => webkit.tap(PAGE, 'Allow cookies'))

    // This comes first, because a warning about the delivery fee soon covers the other buttons.
    await webkit.tap(CART, 'Change to pick up')
    await webkit.sees(CART, 'Delivery Fee', false)
    await webkit.tap(CART, 'Place Order')
    await webkit.sees(CART, 'Thank you!')
    expect(june.orders.get(PROVIDENCE)).toHaveLength(1)
  },
)

journey.skipIf(!driver)(
  'a shopper buys a bottle in the phone app (in WebKit, which iPhones use)',
  async ({ world, onTestFinished }) => {
    const june = addJune(world.backend)
    delete world.backend.shop.store(PROVIDENCE).app_notification
    const webkit = new WebKit()
    onTestFinished(() => webkit.close())
    await webkit.open(driver!)

    await webkit.goto(`${world.widgets.origin}/store_mobile/`)
    await webkit.tap(PAGE, 'Yes')
    await webkit.tap(PAGE, 'Cutbank Hollow')
    await webkit.tap(PAGE, 'Add To Cart')
    await webkit.tap(PAGE, 'cart-button')
    await webkit.tap(PAGE, 'Proceed to Checkout')
    await webkit.tap(PAGE, 'Continue with Email')
    await webkit.type(PAGE, 'Email *', JUNES_EMAIL)
    await webkit.tap(PAGE, 'Next')
    await webkit.type(PAGE, 'Password *', JUNE.password)
    await webkit.tap(PAGE, 'Login')
    await webkit.tap(PAGE, 'Change to pick up')
    await webkit.sees(PAGE, 'Delivery Fee', false)
    await webkit.tap(PAGE, 'Place Order')
    await webkit.sees(PAGE, 'Thank you!')
    expect(june.orders.get(PROVIDENCE)).toHaveLength(1)
  },
)
