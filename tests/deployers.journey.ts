/*
 * Checks pages whose own script creates the widgets: icons, panels, a storefront, or the cart and
 * account alone. Each test passes such a script to openPageWithScript, acts as a shopper, and then
 * looks at the page or at the carts stored in the backend. Opening the page again stands for
 * leaving and returning, as the browser keeps its cookies and storage. Several tests hold back an
 * answer or a frame to fix the order of events, such as a bottle added before the cart has loaded.
 */
import type { Page } from 'playwright-core'
import { expect } from 'vitest'
import { NEWPORT_ID, PROVIDENCE_ID } from '../stand-ins/backend/shop/stores'
import { Customer } from '../stand-ins/backend/state/customer'
import { addShopperJune } from '../stand-ins/known-shopper'
import type { StandInServers } from '../stand-ins/servers'
import { SHOPPER_ADA, SHOPPER_JUNE } from '../stand-ins/shoppers'
import { journey } from './journey'
import { signInAt } from './sign-in'

/** Opens a merchant's page whose own script places our widgets. The script finds our classes in `pmw`. */
async function openPageWithScript(page: Page, { site, widgets }: StandInServers, script: string) {
  // This visit gives the document that is set below the site's origin, and with it the site's
  // storage, where the age flag must be before the widgets start.
  await page.goto(site.origin)
  await page.evaluate(`localStorage.setItem('ageVerified', 'true')`)
  await page.setContent(`<!doctype html><title>A shop</title>
    <header><span id="cart"></span><span id="me"></span></header>
    <main id="shop"></main><aside id="own-panel"><div id="own-account"></div></aside>
    <script src="${widgets.origin}/pellmora-widget-bundle.js"></script>
    <script>
      const pmw = pellmoraWidget
      const [cart, me, shop] = ['cart', 'me', 'shop'].map(id => document.getElementById(id))
      const icon = { webId: 'tarrow-finch', currentMerchantId: '${PROVIDENCE_ID}' }
      addEventListener('PM_pellmoraWidgetReady', () => { ${script} })
    </script>`)
  // These locators search anew at each use, so they can be made before the frames exist, and still
  // work after the page is opened again.
  return {
    account: page.frameLocator('#pellmora-customer-profile-iframe'),
    cart: page.frameLocator('#pellmora-cart-iframe'),
  }
}

journey(
  'icons in a header open the account and the cart, which share one sign-in',
  async ({ servers, page }) => {
    addShopperJune(servers.backend)
    const { account, cart } = await openPageWithScript(
      page,
      servers,
      'new pmw.ShoppingCartIcon(cart, icon); new pmw.CustomerProfileIcon(me, icon)',
    )
    await page.getByRole('button', { name: 'Customer Profile' }).click()
    await signInAt(account)
    await account.getByText(SHOPPER_JUNE.name).first().waitFor()
    await page.mouse.click(100, 600)
    await page.getByRole('button', { name: 'Shopping Cart' }).click()
    // A trial click waits until the link is visible and could be clicked, but doesn't click it, so
    // the shopper stays signed in.
    await cart.getByText('Logout').click({ trial: true })
    await expect
      .poll(() => page.locator('#pellmora-cart-iframe').boundingBox())
      .toEqual({ x: 800, y: 0, width: 400, height: 800 })

    // Some sites have such icons in a menu that is a modal dialog.
    await page.keyboard.press('Escape')
    await page.evaluate(() => {
      const menu = document.createElement('dialog')
      // This moves the header, with its buttons and their listeners. A modal dialog makes the rest
      // of the page inert, so the cart can be used below only if its panel isn't part of that
      // rest.
      menu.append(document.querySelector('header')!)
      document.body.append(menu)
      menu.showModal()
    })
    await page.getByRole('button', { name: 'Shopping Cart' }).click()
    await cart.getByText('Logout').click({ trial: true })
  },
)

journey(
  'the cart uses the account widget that the page created itself',
  async ({ servers, page }) => {
    addShopperJune(servers.backend)
    // The page registers its own panel before it makes the icon. "Login" in the cart must then
    // open this panel, through onInitiateLogin. If the cart made a second account frame with the
    // same id, the locator for the account would match both and fail.
    const { account, cart } = await openPageWithScript(
      page,
      servers,
      `const panel = new pmw.Container(document.getElementById('own-panel'), () => {
       const account = new pmw.CustomerProfileWidget('own-account')
       account.onInitiateLogin = () => panel.open()
       account.onCloseUs = () => panel.close()
       account.onCustomerChanged = () => {}
       pmw.customerProfile = account
     })
     pmw.customerProfileContainer = panel
     new pmw.ShoppingCartIcon(cart, icon)`,
    )
    await page.getByRole('button', { name: 'Shopping Cart' }).click()
    await cart.getByText('Login').click()
    await signInAt(account)
    await cart.getByText('Logout').click({ trial: true })
  },
)

journey(
  'a shop appears once even if the page’s script calls `deploy()` twice',
  async ({ servers, context, page }) => {
    const heldAnswers = servers.backend.faults.holdAnswers('merchants.getMultipleDetails')
    await context.route(/cookie_status.check.json/, route =>
      route.fulfill({ json: { result: 0, data: { has_cookies: false } } }),
    )
    await openPageWithScript(
      page,
      servers,
      `const store = new pmw.Storefront(shop, { webId: 'tarrow-finch' })
       store.onCartReady(() => store.deploy())
       store.deploy()`,
    )
    await page.locator('#pellmora-cart-button').click()
    heldAnswers.releaseAll()
    // These frames must be there before the ids are collected. first() lets the wait pass even
    // with duplicates, which the comparison below is to find.
    for (const name of ['customer-profile', 'cookie-warning'])
      await page.locator(`#pellmora-${name}-iframe`).first().waitFor({ state: 'attached' })
    const ids = await page.locator('iframe').evaluateAll(frames => frames.map(({ id }) => id))
    // A set drops duplicates: the ids a, b and a have length 3, but make a set of size 2.
    expect(ids.length).toBe(new Set(ids).size)
  },
)

journey(
  'the cart stays the same when the page’s script draws the page again',
  async ({ servers, context, page }) => {
    // The function given to the promise runs at once, so this placeholder is replaced before
    // anyone calls it. Until the real one is called, requests for the store front are held back.
    let letPageLoad = () => {}
    const mayLoad = new Promise<void>(resolve => {
      letPageLoad = resolve
    })
    await context.route(/\/store_front\//, route => mayLoad.then(() => route.continue()))
    await context.route(/cookie_status.check.json/, route =>
      route.fulfill({ json: { result: 0, data: { has_cookies: false } } }),
    )
    // Names assigned without a declaration become globals, so later calls to evaluate() can use
    // show, drawHeader and sales. Since show replaces the whole body, including any header,
    // drawHeader is called after it.
    const script = `sales = []
      show = (visit, merchantId) => {
        document.body.innerHTML = '<main></main>'
        const store = new pmw.Storefront(document.querySelector('main'), { webId: 'tarrow-finch', merchantId })
        store.onTransactionSuccess(() => sales.push(visit))
        store.deploy()
      }
      drawHeader = () => {
        const header = document.body.appendChild(document.createElement('header'))
        new pmw.ShoppingCartIcon(header, icon)
      }
      show('first visit')
      drawHeader()`
    const { account, cart } = await openPageWithScript(page, servers, script)
    await page.locator('#pellmora-customer-profile-button').click()
    await account.getByText('Continue with Email').click({ trial: true })

    letPageLoad()
    const shop = page.frameLocator('#pellmora-store-front-iframe')
    await shop
      .getByLabel(/to the cart$/)
      .first()
      .dispatchEvent('click')
    await page.locator('#pellmora-cart-button .badge').getByText('1').waitFor()
    // The new icon has missed the change to the cart, so it must get the 1 from the state that the
    // cart already has.
    await page.evaluate(`document.querySelector('header').remove(); drawHeader()`)
    await page.locator('.pm-shopping-cart-counter').getByText('1').waitFor()

    const chat = page.getByRole('button', { name: 'Chat', exact: true })
    const notice = page.frameLocator('#pellmora-cookie-warning-iframe').getByText('needs cookies')
    await Promise.all([chat.waitFor(), notice.waitFor()])
    // The chat and the cookie notice must come back after the body was replaced, and the cart must
    // still have its bottle, as the "Increase" button shows.
    await page.evaluate(`show('second visit')`)
    await Promise.all([chat.waitFor(), notice.waitFor()])
    await page.locator('#pellmora-cart-button').click()
    await cart.getByRole('button', { name: /^Increase/ }).click({ trial: true })
    // This stands for a completed sale. Both visits registered a handler, but only that of the
    // shop now on the page may run, or sales would also contain the first visit.
    await page.evaluate(`pmw.utils.remote_function.call('Cart_transactionSuccess', {}, true)`)
    expect(await page.evaluate('sales')).toEqual(['second visit'])

    // Each store has its own cart: the badge is hidden at the other store, and the bottle is there
    // again on return.
    await page.evaluate(`show('at the other store', '${NEWPORT_ID}')`)
    await page.locator('#pellmora-cart-button .badge.hide').waitFor({ state: 'attached' })
    await page.evaluate(`show('back', '${PROVIDENCE_ID}')`)
    await page.locator('#pellmora-cart-button .badge').getByText('1').waitFor()
  },
)

journey(
  'a bottle added before the cart has loaded is merged into the stored cart',
  async ({ servers, context, page }) => {
    const script = `new pmw.Storefront(shop, { webId: 'tarrow-finch' }).deploy()`
    const shop = page.frameLocator('#pellmora-store-front-iframe')
    const addBottle = (index: number) =>
      shop
        .getByLabel(/to the cart$/)
        .nth(index)
        .dispatchEvent('click')
    await openPageWithScript(page, servers, script)
    await addBottle(0)
    const requests = () => servers.backend.requests.map(({ operation }) => operation)
    await expect.poll(requests).toContain('cartSync.update')

    let letPageLoad = () => {}
    const mayLoad = new Promise<void>(resolve => {
      letPageLoad = resolve
    })
    // This time the cart's page is held back until the second bottle was added. The badge must
    // then show 2: one bottle stored earlier and one new. If either cart replaced the other, it
    // would show 1.
    await context.route(/\/widget_mobile\//, route => mayLoad.then(() => route.continue()))
    await openPageWithScript(page, servers, script)
    await addBottle(1)
    letPageLoad()
    await page.locator('#pellmora-cart-button .badge').getByText('2').waitFor()
  },
)

/**
 * addBottle fetches a product from the backend and puts its first option into the cart, so these
 * tests need no list of products on the page. It returns a promise, so evaluate() waits until
 * increaseQuantity has been called.
 */
const CART_AND_ACCOUNT_SCRIPT = `new pmw.CartAndProfile({ webId: 'tarrow-finch' }).deploy()
  const cartStore = new Orvix.CartStore()
  addBottle = async (id = 'vellorotta-barbera') => {
    const query = { merchant_id: '${PROVIDENCE_ID}', ids: [id] }
    const answer = await pmw.utils.resource_storage.fetchAPI('products/search.json', query)
    const [product] = answer.data.products
    cartStore.increaseQuantity({ ...product, option: product.merchants[0].product_options[0] })
  }`

journey(
  'a bottle added after a sign-out is in the shopper’s cart after the next sign-in',
  async ({ servers, page }) => {
    const june = addShopperJune(servers.backend)
    const { account } = await openPageWithScript(page, servers, CART_AND_ACCOUNT_SCRIPT)
    const openAccount = () => page.locator('#pellmora-customer-profile-button').click()
    await openAccount()
    await signInAt(account)
    await account.getByText('Logout').click()
    await account.getByText('Continue with Email').click({ trial: true })
    await page.evaluate('addBottle()')
    await page.locator('#pellmora-cart-button .badge').getByText('1').waitFor()
    await signInAt(account)
    // toMatchObject also compares the length of an array, so the cart must have exactly one entry.
    await expect.poll(() => june.carts.get(PROVIDENCE_ID)).toMatchObject([{ quantity: 1 }])
  },
)

journey(
  'a guest’s bottle joins the account’s cart even if the page was left during the sign-in',
  async ({ servers, page }) => {
    const june = addShopperJune(servers.backend)
    const { account } = await openPageWithScript(page, servers, CART_AND_ACCOUNT_SCRIPT)
    // The page's script sets addBottle only in the ready event, which may come after the page's
    // content has been set.
    await page.waitForFunction('window.addBottle')
    await page.evaluate('addBottle()')
    const isStored = () =>
      servers.backend.requests.some(
        ({ operation, status }) => operation === 'cartSync.update' && status,
      )
    await expect.poll(isStored).toBe(true)
    await page.locator('#pellmora-customer-profile-button').click()
    // The sign-in reaches the backend, but the page is left before the answer comes. The carts
    // must be joined on the next visit, since the first never learned the result.
    const heldSignIn = servers.backend.faults.holdAnswers('signIn.with.emailPass')
    await signInAt(account)
    await heldSignIn.waitForRequests()
    await openPageWithScript(page, servers, CART_AND_ACCOUNT_SCRIPT)
    await expect.poll(() => june.carts.get(PROVIDENCE_ID)).toMatchObject([{ quantity: 1 }])
  },
)

for (const keepsGuestCarts of [true, false])
  journey(
    `whoever signs in and leaves the page at once gets only the guest’s bottle${keepsGuestCarts ? '' : ', also if the backend refuses carts of guests'}`,
    async ({ servers, page }) => {
      const { database } = servers.backend
      database.keepsGuestCarts = keepsGuestCarts
      const june = addShopperJune(servers.backend)
      const { account } = await openPageWithScript(page, servers, CART_AND_ACCOUNT_SCRIPT)
      const count = (text: string) =>
        page.locator('#pellmora-cart-button .badge').getByText(text).waitFor()
      await page.locator('#pellmora-customer-profile-button').click()
      await signInAt(account)
      await account.getByText('Logout').waitFor()
      await page.evaluate(`addBottle('torrebruna-crianza')`)
      await expect.poll(() => june.carts.get(PROVIDENCE_ID)).toMatchObject([{ quantity: 1 }])
      await account.getByText('Logout').click()
      await account.getByText('Continue with Email').click({ trial: true })
      await page.evaluate('addBottle()')
      // The badge counts June's bottle, which is still there after the sign-out, and the guest's:
      // 1 + 1 = 2. Only the guest's may go to the next account.
      await count('2')

      // The sign-in below passes only an email, so Ada gets the same password as June.
      const ada = new Customer({ ...SHOPPER_ADA, password: SHOPPER_JUNE.password })
      database.customers.push(ada)
      const heldSignIn = servers.backend.faults.holdAnswers('signIn.with.emailPass')
      await signInAt(account, SHOPPER_ADA.email)
      await heldSignIn.waitForRequests()
      await openPageWithScript(page, servers, CART_AND_ACCOUNT_SCRIPT)
      await expect
        .poll(() => ada.carts.get(PROVIDENCE_ID))
        .toMatchObject([{ product_id: 'vellorotta-barbera', quantity: 1 }])
      // The guest's bottle must not have gone to June either, whose cart keeps its one entry.
      expect(june.carts.get(PROVIDENCE_ID)).toMatchObject([{ product_id: 'torrebruna-crianza' }])
    },
  )

journey(
  'the next shopper doesn’t get what a shopper has added after the login expired',
  async ({ servers, page }) => {
    addShopperJune(servers.backend)
    const { account } = await openPageWithScript(page, servers, CART_AND_ACCOUNT_SCRIPT)
    await page.locator('#pellmora-customer-profile-button').click()
    await signInAt(account)
    await account.getByText('Logout').waitFor()
    // This ends the login without a sign-out on the page, which still treats June as signed in.
    // What is added now must not reach the next shopper.
    await page.context().clearCookies()
    await page.evaluate(`addBottle('torrebruna-crianza')`)
    const isStored = () =>
      servers.backend.requests.some(
        ({ operation, status }) => operation === 'cartSync.update' && status,
      )
    await expect.poll(isStored).toBe(true)

    // A fresh visit finds the first bottle again. The next one is added by a guest, so of the two
    // on the badge, only that one may reach Ada's cart.
    await openPageWithScript(page, servers, CART_AND_ACCOUNT_SCRIPT)
    const badge = page.locator('#pellmora-cart-button .badge')
    await badge.getByText('1').waitFor()
    await page.evaluate('addBottle()')
    await badge.getByText('2').waitFor()
    const ada = new Customer({ ...SHOPPER_ADA, password: SHOPPER_JUNE.password })
    servers.backend.database.customers.push(ada)
    await page.locator('#pellmora-customer-profile-button').click()
    await signInAt(account, SHOPPER_ADA.email)
    await expect
      .poll(() => ada.carts.get(PROVIDENCE_ID))
      .toMatchObject([{ product_id: 'vellorotta-barbera', quantity: 1 }])
  },
)
