/*
 * Plays whole visits to a merchant's pages in a browser, against servers that belong to the test,
 * and checks what the shopper sees and what the backend and the page have recorded. Aborted or
 * delayed requests, init scripts and changes to the backend's data are prepared before the visit,
 * because the frames ask for their files as soon as the page loads. The steps then use the page's
 * own buttons and the frames from `findFrames`. A Playwright action waits until its target is
 * ready, so many steps also serve as checks. Where the order of loading matters, a journey holds
 * requests back to fix that order.
 */
import { readFile } from 'node:fs/promises'
import type { Locator, Page } from 'playwright-core'
import { expect } from 'vitest'
import { PROVIDENCE_ID } from '../stand-ins/backend/shop/stores'
import { addShopperJune } from '../stand-ins/known-shopper'
import { SHOPPER_JUNE } from '../stand-ins/shoppers'
import { journey } from './journey'
import { signInAt } from './sign-in'

/**
 * Frame locators look up their frame anew at every action. So they can be made before a frame
 * exists, and they still work after the page has gone to another address. They belong to one page,
 * though: a second tab needs its own call.
 */
const findFrames = (page: Page) => ({
  gate: page.frameLocator('#pellmora-age-verification-iframe'),
  shop: page.frameLocator('#pellmora-store-front-iframe'),
  cart: page.frameLocator('#pellmora-cart-iframe'),
  account: page.frameLocator('#pellmora-customer-profile-iframe'),
})

const openCart = (page: Page) => page.getByRole('button', { name: 'Cart' }).click()

const signIn = (page: Page) => signInAt(findFrames(page).account)

/** The most taps and fields that a first order may take. With more, some shoppers give up. */
const LIMITS = { taps: 14, fields: 10 }

journey(
  'a new shopper buys a bottle, and is still signed in the next day',
  async ({ servers, context, page }) => {
    // Collects the texts of errors and warnings for the last check of the journey. The listener is
    // on the context, not on the page, so that it also hears the tab of the next day, and it has
    // to be there before the first `goto`.
    const consoleMessages: string[] = []
    context.on('console', line => {
      // The store's example data names some pictures that don't exist.
      const isKnown = /\/none\.\w+$/.test(line.location().url)
      if (/error|warning/.test(line.type()) && !isKnown) consoleMessages.push(line.text())
    })
    await page.goto(`${servers.site.origin}/shop/`)
    const { gate, shop, cart, account } = findFrames(page)
    await gate.getByText('Yes', { exact: true }).click()
    await page.getByRole('link', { name: 'Shop', exact: true }).click()
    await shop.getByRole('button', { name: 'Close' }).click()
    await shop.getByPlaceholder('Search something').fill('barolo')
    await page.keyboard.press('Enter')
    await shop.locator('.name > *').getByText('Cascina Vellorotta Barolo').click()

    // Counting starts with the chosen product; the age gate and the search before it are free.
    // From here to "Place Order" the journey makes 13 taps, and fills 10 fields: four for the
    // account, the address, the phone number and four for the card. So one more field would break
    // the limit, and one more tap would just fit.
    const counts = { taps: 0, fields: 0 }
    const tap = async (target: Locator) => {
      counts.taps++
      await target.click()
    }
    const fill = async (field: Locator, text: string) => {
      counts.fields++
      await field.fill(text)
    }
    await tap(shop.locator('#product-cart-actions').getByText('Add To Cart'))
    await tap(page.getByRole('button', { name: 'Cart' }))
    await tap(cart.getByRole('button', { name: 'Proceed to Checkout' }))

    await tap(account.getByText('Continue with Email'))
    await fill(account.getByPlaceholder('Email *'), 'mara@example.com')
    await tap(account.getByText('Next'))
    await fill(account.getByPlaceholder('Full Name *'), 'Mara Okafor')
    await fill(account.getByPlaceholder('Password *', { exact: true }), 'barolo-2019')
    await fill(account.getByPlaceholder('Password Confirmation *'), 'barolo-2019')
    await tap(account.getByRole('button', { name: 'Sign Up' }))

    await tap(cart.getByText('Add Address'))
    // The beginning of an address is enough, because the next tap takes the full address from the
    // suggestions.
    await fill(cart.getByPlaceholder('Enter street address and zip code'), '12 bene')
    await tap(cart.getByText('12 Benefit Street'))
    await tap(cart.getByText('Save Address'))
    // The address form covers the next field until the address is saved.
    await cart.getByText('Save Address').waitFor({ state: 'hidden' })
    await fill(cart.getByPlaceholder('Add Number'), '401 555 0164')
    await tap(cart.getByText('Add Card'))
    // The keys are the labels of the fields. They are filled one after the other, in this order,
    // and each counts as a field.
    const card = { 'Card Number': '4242424242424242', Exp: '12/41', CVV: '123', Zip: '02903' }
    for (const [name, text] of Object.entries(card)) await fill(cart.getByLabel(name), text)
    await tap(cart.getByText('Save Credit Card'))
    const useAddress = cart.getByText('Use 12 Benefit Street')
    await tap(useAddress)
    await useAddress.waitFor({ state: 'hidden' })
    // The figure of the total has to show before the order is placed, because "Place Order" needs
    // a finished bill.
    await cart.locator('.payment-total .pm-figure').waitFor()
    await tap(cart.getByRole('button', { name: 'Place Order' }))
    await cart.getByText('Thank you!').waitFor()
    expect(counts.taps).toBeLessThanOrEqual(LIMITS.taps)
    expect(counts.fields).toBeLessThanOrEqual(LIMITS.fields)
    // The shopper who has just signed up is the database's first customer. Exactly one order for
    // this store must exist, so an order that was placed twice fails here, and so does a missing
    // customer.
    const [mara] = servers.backend.database.customers
    expect(mara?.orders.get(PROVIDENCE_ID)).toHaveLength(1)

    await cart.getByRole('button', { name: 'Done' }).click()
    await cart.getByRole('button', { name: 'Close' }).click()
    // Puts a bottle into the cart after the order, so that the next day's cart has something to
    // show.
    await shop.locator('#product-cart-actions').getByText('Add To Cart').click()
    await shop.getByText('Added To Cart').waitFor()
    // A new tab in the same context keeps the cookies and the local storage, but not the session
    // storage of the closed tab. So the sign-in and the cart must come from what lasts.
    await page.close()
    const nextDay = await context.newPage()
    await nextDay.goto(`${servers.site.origin}/shop/`)
    const { cart: sameCart } = findFrames(nextDay)
    await openCart(nextDay)
    await sameCart.getByText('Cascina Vellorotta Barolo').waitFor()
    await sameCart.getByText('Logout').waitFor()
    // `count()` does not wait. The check therefore comes after the cart has loaded, when an age
    // gate would have had time to appear.
    expect(await nextDay.locator('#pellmora-age-verification-iframe').count()).toBe(0)
    expect(consoleMessages).toEqual([])
  },
)

// Each row has the name of the slow part, which also chooses the steps below, and a pattern for
// the address of the frame that is held back.
journey.for([
  ['the account', /\/customer_profile\//],
  ['the cart', /\/widget_mobile\//],
] as const)(
  'a shopper who proceeds to the checkout before %s has loaded gets there',
  async ([slowPart, slowPage], { servers, context, page }) => {
    addShopperJune(servers.backend)
    // The promise runs its function at once, so `letPageLoad` is the real `resolve` before any
    // request arrives. The empty function only satisfies the compiler.
    let letPageLoad = () => {}
    const mayLoad = new Promise<void>(resolve => {
      letPageLoad = resolve
    })
    // Holds the frame's request until `letPageLoad` is called. After that the promise stays
    // resolved, and later requests pass without a delay.
    await context.route(slowPage, async route => {
      await mayLoad
      await route.continue()
    })
    // The page's load event would wait for the slow frame.
    await page.goto(`${servers.site.origin}/shop/journal.html`, { waitUntil: 'domcontentloaded' })
    const { cart } = findFrames(page)
    await page.getByRole('button', { name: '$18.99 · Take one' }).click()
    const proceed = async () => {
      await openCart(page)
      await cart.getByRole('button', { name: 'Proceed to Checkout' }).click()
    }
    // With a slow account, the shopper asks for the checkout while the sign-in cannot show yet,
    // and then signs in. With a slow cart, the sign-in comes first, and the cart's page is let go
    // just before the shopper opens the cart.
    if (slowPart === 'the account') {
      await proceed()
      letPageLoad()
      await signIn(page)
    } else {
      await page.getByRole('button', { name: 'Profile' }).click()
      await signIn(page)
      letPageLoad()
      await findFrames(page).account.getByRole('button', { name: 'Close' }).click()
      await proceed()
    }
    // Nobody taps "Proceed to Checkout" a second time. These buttons can be reached only if the
    // first tap was remembered, and the price shows that the bottle was kept, too.
    await cart.getByRole('button', { name: 'Change to pick up' }).click()
    await cart.getByRole('button', { name: 'Place Order' }).waitFor()
    await cart.getByText('$18.99').waitFor()
  },
)

journey(
  'a bottle that a shopper takes just before following a link is in the next page’s cart',
  async ({ servers, context, page }) => {
    const address = `${servers.site.origin}/shop/journal.html`
    // The first page's cart never loads.
    await context.route(/\/widget_mobile\//, () => {}, { times: 1 })
    // The handler above never answers, so the load event might never come. `times: 1` uses it up
    // on this page, and the next page gets its cart.
    await page.goto(address, { waitUntil: 'domcontentloaded' })
    const takeOne = page.getByRole('button', { name: '$18.99 · Take one' })
    await takeOne.click()
    await page.getByRole('link', { name: 'Journal' }).click()
    // The number on the button shows that the bottle has survived the change of pages. The second
    // bottle must join it, not replace it: 2 × $18.99 is $37.98.
    await page.getByRole('button', { name: 'Cart 1' }).waitFor()
    await takeOne.click()
    await openCart(page)
    await findFrames(page).cart.getByText('$37.98').first().waitFor()
  },
)

journey(
  'a bottle that a shopper takes in a framed shop just before following a link is in the next page’s cart',
  async ({ servers, context, page }) => {
    // The first page's cart never loads.
    await context.route(/\/widget_mobile\//, () => {}, { times: 1 })
    // The product's id in the address opens the shop directly at this bottle, without a search.
    await page.goto(`${servers.site.origin}/shop/?product-id=vellorotta-barbera`)
    const { gate, shop, cart } = findFrames(page)
    await gate.getByText('Yes', { exact: true }).click()
    await shop.locator('#product-cart-actions').getByText('Add To Cart').click()
    // Tests are faster than shoppers: the frame's message has to arrive before the next tap.
    await page.waitForFunction(
      'JSON.stringify(pellmoraWidget.cartMail.waitingCalls).includes("barbera")',
    )
    await page.getByRole('link', { name: 'Journal' }).click()
    await page.getByRole('button', { name: 'Cart 1' }).waitFor()
    await openCart(page)
    await cart.getByText('Barbera').first().waitFor()
  },
)

journey(
  'after a shopper has cancelled the sign-in for the checkout, a later sign-in does not open the checkout',
  async ({ servers, page }) => {
    addShopperJune(servers.backend)
    await page.goto(`${servers.site.origin}/shop/journal.html`)
    const { cart, account } = findFrames(page)
    await page.getByRole('button', { name: '$18.99 · Take one' }).click()
    await openCart(page)
    await cart.getByRole('button', { name: 'Proceed to Checkout' }).click()
    // Closing the account's panel is how the shopper cancels. The wish to go to the checkout has
    // to end with it.
    await account.getByRole('button', { name: 'Close' }).click()
    await page.getByRole('button', { name: 'Profile' }).click()
    await signIn(page)
    // The cart may be hidden at this time, so it is enough that "Logout" is in its document.
    // Without this wait the check of the address could pass before the cart has heard of the
    // sign-in.
    await cart.getByText('Logout').waitFor({ state: 'attached' })
    // A trial click does all the checks of a click but doesn't press. It fails if something, such
    // as an opened cart, covers the account's panel.
    await account.getByText(SHOPPER_JUNE.name).first().click({ trial: true })
    // "#/checkout" is the cart, in spite of this name. The checkout has "#/payment".
    expect(page.frame({ url: /widget_mobile/ })?.url()).toMatch('#/checkout')
  },
)

journey.for([
  ['script', /pellmora-widget/],
  ['pages', /\/(store_front|widget_mobile|customer_profile|age_verification)\//],
] as const)(
  'a merchant’s page works if our %s cannot be loaded',
  async ([what, blocked], { servers, context, page }) => {
    // The origin is compared as well, so that the merchant's own files still load if their paths
    // look similar.
    await context.route(
      url => url.origin === servers.widgets.origin && blocked.test(url.pathname),
      route => route.abort(),
    )
    await page.goto(`${servers.site.origin}/shop/`)
    // If only the pages are blocked, the script still runs and the cart's panel opens around a
    // frame that failed. Its "Close" is looked for in the page itself, not in the frame, because
    // the shopper must be able to get out without the frame's help.
    if (what === 'pages') {
      await openCart(page)
      await page.getByRole('button', { name: 'Close' }).click()
    }
    await page.getByRole('link', { name: 'Journal' }).click()
    await page.getByText('Three bottles that forgive a late dinner.').waitFor()
  },
)

journey.for(['framed', 'inline'])(
  'after a failure, “Try again” loads the products (%s)',
  async (kind, { servers, context, page }) => {
    // The handler reads this variable at every request. Setting it to false later ends the failure
    // without removing the route.
    let isBlocked = true
    await context.route(/\/(store_front(_inline)?|widget_mobile)\//, route =>
      isBlocked ? route.abort() : route.continue(),
    )
    // The hidden SDK frame and the site's configuration fail once, too. "Try again" must still appear.
    for (const failing of ['**/widget_iframe/', '**/web_data/**'])
      await context.route(failing, route => route.abort(), { times: 1 })
    // Stands in for the tap on the age gate, for which this journey has no step. Init scripts run
    // in every frame, and in a frame with an opaque origin, where `origin` is the text "null", the
    // use of `localStorage` throws an error.
    await context.addInitScript(() => {
      if (origin !== 'null') localStorage.setItem('ageVerified', 'true')
    })
    const address = kind === 'inline' ? '/shop/newport.html' : '/shop/'
    await page.goto(servers.site.origin + address)
    const tryAgain = page.getByRole('button', { name: 'Try again' })
    await tryAgain.waitFor()
    // The failure may end only after the button has appeared, or there would be nothing to try
    // again.
    isBlocked = false
    // Inline products are elements of the merchant's page, while framed ones are in the shop's
    // frame.
    const products = kind === 'inline' ? page : findFrames(page).shop
    const bottle = products.locator('.name > *').first()
    // A frame may just load again by itself, and then there is no button any more.
    await Promise.race([tryAgain.click(), bottle.waitFor()])
    // If the click has won the race, the products are still on their way. If the bottle has won,
    // this returns at once, and the race ignores a later failure of the click.
    await bottle.waitFor()
  },
)

journey.for(['scripts/cart.js', 'widget_mobile/'])(
  'a cart loads although its file %s failed to load once',
  async (file, { servers, context, page }) => {
    await context.addInitScript(() => {
      if (origin !== 'null') localStorage.setItem('ageVerified', 'true')
    })
    // Aborts the first request for the file and lets later ones through. No step below asks for a
    // retry, so the cart has to recover without the shopper.
    await context.route(`**/${file}`, request => request.abort(), { times: 1 })
    await page.goto(`${servers.site.origin}/shop/`)
    const { cart } = findFrames(page)
    await openCart(page)
    await cart.getByText('The Cart Is Empty').waitFor()
  },
)

journey(
  'on a phone the back button closes the cart, and keeps the product behind it',
  async ({ servers, context, page }) => {
    await context.addInitScript(() => {
      if (origin !== 'null') localStorage.setItem('ageVerified', 'true')
    })
    // Has to happen before the page loads, because the frames then get the store without this
    // entry.
    delete servers.backend.database.getStore(PROVIDENCE_ID).app_notification
    await page.setViewportSize({ width: 360, height: 640 })
    await page.goto(`${servers.site.origin}/shop/`)
    const { shop, cart } = findFrames(page)
    await shop.locator('.name > *').first().click()
    await shop.locator('#product-cart-actions').getByText('Add To Cart').click()
    await openCart(page)
    const proceed = cart.getByRole('button', { name: 'Proceed to Checkout' })
    // The trial click proves that the cart is open and uncovered, without going on to the
    // checkout.
    await proceed.click({ trial: true })

    // The back button only closes the panel: no page loads that `goBack` could wait for.
    const pressBack = () => void page.goBack().catch(() => {})
    // `pressBack` drops its promise and ignores its failure, so it returns before anything has
    // happened. Each call needs a wait after it that shows its effect.
    pressBack()
    await proceed.waitFor({ state: 'hidden' })
    // The product must be on the screen and reachable again: the step back closed the cart, not
    // the product.
    await shop.locator('#product-cart-actions').click({ trial: true })

    // A merchant's menu opens the cart, and then closes itself with `history.back()`. This must not close
    // the cart, although the shopper's back button does.
    await page.evaluate(() => {
      // Adds the menu's own history entry first, and then opens the cart on top of it, in the
      // order in which such a menu would do it.
      history.pushState({ menu: 'open' }, '')
      document.getElementById('pellmora-cart-button')!.click()
    })
    await proceed.click({ trial: true })
    await page.evaluate(() => history.back())
    // `history.back()` returns before the browser has moved. The cart is checked once the menu's
    // entry is no longer the current one.
    await page.waitForFunction(() => history.state?.menu !== 'open')
    await proceed.click({ trial: true })
    pressBack()
    await proceed.waitFor({ state: 'hidden' })
    // With the cart closed, the next step back belongs to the product. It has to leave the
    // document, not just be covered.
    pressBack()
    await shop.locator('#product-cart-actions').waitFor({ state: 'detached' })

    // Slide shows change the URL's hash, and so do the site's own links to "#" that open the cart.
    await openCart(page)
    await proceed.waitFor()
    // A new hash makes a history entry whose state is null. The wait below lasts until the state
    // has `pm_layers` again, and then the cart must still be open.
    await page.evaluate(() => {
      location.hash = 'slide-2'
    })
    await page.waitForFunction(() => history.state?.pm_layers)
    await proceed.click({ trial: true })
  },
)

journey(
  'on a phone the buttons of a notification and the end of the page can be reached',
  async ({ servers, context, page }) => {
    await context.addInitScript(() => {
      if (origin !== 'null') localStorage.setItem('ageVerified', 'true')
    })
    await page.setViewportSize({ width: 360, height: 640 })
    await page.goto(`${servers.site.origin}/shop/`)
    const { shop } = findFrames(page)
    await page.getByRole('link', { name: 'Shop', exact: true }).click()
    // A real click fails if another element covers the button, so this step is the check that the
    // notification can be closed on a small screen.
    await shop.getByRole('button', { name: 'Close' }).click()

    // Runs in the browser, so it can't use variables from outside. It scrolls to the end and asks
    // which element is on top at the middle of the link. For a link at x 20 and y 600 that is 80
    // wide and 20 high, this is the point (60, 610). A bar that lies over the link would be
    // returned instead, and the result would be false.
    const isUncovered = (link: Element) => {
      scrollTo(0, document.body.scrollHeight)
      const { x, y, width, height } = link.getBoundingClientRect()
      return document.elementFromPoint(x + width / 2, y + height / 2) === link
    }
    const last = page.getByRole('contentinfo').getByRole('link', { name: 'Newport' })
    // Asks repeatedly, because the layout may still be moving after the notification has closed.
    await expect.poll(() => last.evaluate(isUncovered)).toBe(true)
  },
)

journey(
  'if a merchant’s page opens the shop twice, a tap adds one bottle, and a sale is reported once',
  async ({ servers, context, page }) => {
    addShopperJune(servers.backend)
    await context.addInitScript(() => {
      if (origin !== 'null') localStorage.setItem('ageVerified', 'true')
    })
    delete servers.backend.database.getStore(PROVIDENCE_ID).app_notification
    // `setContent` replaces the document but keeps the address, so the new page has the site's
    // origin and the product's id in its URL.
    await page.goto(`${servers.site.origin}/?product-id=vellorotta-barolo`)
    const script = `<script src="${servers.widgets.origin}/pellmora-widget-bundle.js"></script>`
    // The page includes the script twice on purpose. `reports` and `openShop` have no declaration,
    // which makes them globals that `page.evaluate` can reach. Each call of `openShop` makes a new
    // section and a new `Storefront` with its own callbacks, so callbacks of a replaced shop that
    // still ran would add extra reports.
    await page.setContent(`<!doctype html><title>Our shop</title>
      <header><span id="account"></span><span id="cart"></span></header><main></main>
      ${script}${script}
      <script>
        reports = []
        pellmoraWidgetInit = () => pellmoraWidget.init({ api_key: 'tarrow-finch' })
        addEventListener('PM_pellmoraWidgetReady', () => {
          const { CartAndProfile, CustomerProfileIcon, ShoppingCartIcon, Storefront } = pellmoraWidget
          const site = { webId: 'tarrow-finch', currentMerchantId: '${PROVIDENCE_ID}' }
          new CustomerProfileIcon(document.getElementById('account'), site)
          new ShoppingCartIcon(document.getElementById('cart'), site)
          new CartAndProfile(site).deploy()
          openShop = () => {
            const section = document.createElement('section')
            document.querySelector('main').replaceChildren(section)
            const shop = new Storefront(section, site)
            shop.onAddToCart(({ name }) => reports.push(name))
            shop.onTransactionSuccess(({ cartContent }) => reports.push(cartContent.length))
            shop.deploy()
          }
          openShop()
        })
      </script>`)
    const { shop, cart } = findFrames(page)
    const add = shop.locator('#product-cart-actions').getByText('Add To Cart')
    // The first shop has to be complete before it is replaced. Otherwise the journey would not
    // test a second deployment.
    await add.waitFor()
    // Deploys the shop again, like the router of a merchant's site when the visitor returns to the shop.
    await page.evaluate('openShop()')
    await add.click()
    await page.locator('.pm-shopping-cart-counter').getByText('1').waitFor()
    await page.getByRole('button', { name: 'Shopping Cart' }).click()
    await cart.getByRole('button', { name: 'Proceed to Checkout' }).click()
    await signIn(page)
    await cart.getByRole('button', { name: 'Pickup' }).click()
    // "Place Order" doesn't work until the bill for the pick-up shows.
    await cart.locator('.payment-total .pm-figure').waitFor()
    await cart.getByText('Delivery Fee').waitFor({ state: 'hidden' })
    await cart.getByRole('button', { name: 'Place Order' }).click()
    await cart.getByText('Thank you!').waitFor()
    // The first entry comes from `onAddToCart`, and the 1 is the number of items in the sold cart.
    // If both shops reported, there would be more than two entries.
    await expect.poll(() => page.evaluate('reports')).toEqual(['Cascina Vellorotta Barolo', 1])
    // A set drops duplicates, so the lengths are equal only if no two frames share an id.
    const ids = await page.locator('iframe').evaluateAll(frames => frames.map(({ id }) => id))
    expect(ids).toHaveLength(new Set(ids).size)
    // Looks for the name of the event in the second place of each recorded command. One sale must
    // leave one such command.
    const sales = 'googleTagCommands.filter(command => command[1] === "purchase")'
    await expect.poll(() => page.evaluate(sales)).toHaveLength(1)
  },
)

journey('the shop works under a strict content security policy', async ({ servers, page }) => {
  const { site, widgets, backend } = servers
  // `default-src 'none'` forbids whatever the other rules don't name. Requests by the page's own
  // scripts, for example, have no rule here, so the widgets have to work without them.
  const policy = [
    "default-src 'none'",
    `script-src ${widgets.origin} 'nonce-ours'`,
    `frame-src ${widgets.origin}`,
    `style-src 'self' ${widgets.origin}`,
    `img-src ${backend.origin}`,
    // With this rule the browser also refuses every script whose URL no code has allowed.
    "require-trusted-types-for 'script'",
  ]
  // Node fetches the markup, so that the policy can be written into it before the browser sees it.
  const markup = await (await fetch(`${site.origin}/shop/`)).text()
  await page.goto(`${site.origin}/?product-id=vellorotta-barolo`)
  // The policy goes to the very start of the head, because a policy in a meta element doesn't
  // apply to what precedes it. `replace` with a text changes just the first match, so one inline
  // script gets the nonce.
  await page.setContent(
    markup
      .replace(
        '<head>',
        `<head><meta http-equiv="Content-Security-Policy" content="${policy.join(';')}">`,
      )
      .replace('<script>', '<script nonce="ours">'),
  )
  const { gate, shop, cart } = findFrames(page)
  await gate.getByText('Yes', { exact: true }).click()
  await page.getByRole('link', { name: 'Shop', exact: true }).click()
  await shop.getByRole('button', { name: 'More', exact: true }).click()
  await shop.getByRole('button', { name: 'Close' }).click()
  await shop.locator('#product-cart-actions').getByText('Add To Cart').click()
  await openCart(page)
  await cart.getByText('Cascina Vellorotta Barolo').waitFor()
  // A late script places the map of stores.
  await page.evaluate(
    `new pellmoraWidget.StoreLocator(document.querySelector('article'), { webId: 'tarrow-finch' }).deploy()`,
  )
  // The frame only has to be in the document. The visitor may not have scrolled to it yet.
  await page.locator('#pellmora-store-locator-iframe').waitFor({ state: 'attached' })
})

journey(
  'the content security policy in the docs allows all our widgets',
  async ({ servers, context, page }) => {
    const { site, widgets, backend } = servers
    const docs = await readFile('docs/on-a-merchants-page.md', 'utf8')
    // Takes the text from "script-src" up to the next backtick, and makes it one line, as a header
    // requires. Then the addresses in the docs become those of the test's servers. The last step
    // turns "script-src X" into "default-src 'none'; script-src 'nonce-ours' X", so a source that
    // the docs forget is refused.
    const policy = /script-src [^`]+/
      .exec(docs)![0]
      .replace(/\s+/g, ' ')
      .replaceAll('http://127.0.0.1:3000', site.origin)
      .replaceAll('http://127.0.0.1:3001', backend.origin)
      .replaceAll('http://127.0.0.1:3002', widgets.origin)
      // The page's own scripts need a nonce.
      .replace('script-src', "default-src 'none'; script-src 'nonce-ours'")
    // Fetches the real page, gives its inline scripts the nonce and answers with the policy as a
    // header. The policy comes last in `headers`, so it wins over one from the server.
    await page.route(`${site.origin}/shop/*.html`, async route => {
      const response = await route.fetch()
      const markup = (await response.text()).replaceAll('<script>', '<script nonce="ours">')
      const headers = { ...response.headers(), 'content-security-policy': policy }
      await route.fulfill({ response, headers, body: markup })
    })
    // For the browser, a page that `route.fulfill` has answered comes from the internet. Such a page needs
    // a permission to load files from this machine.
    await context.grantPermissions(['local-network-access', 'geolocation'])
    await context.setGeolocation({ latitude: 41.82, longitude: -71.41 })
    await page.addInitScript(() => {
      localStorage.setItem('ageVerified', 'true')
      // Turns a violation into an error that names the missing rule and the refused address.
      document.addEventListener('securitypolicyviolation', ({ effectiveDirective, blockedURI }) => {
        throw new Error(`${effectiveDirective} lacks ${blockedURI}`)
      })
    })
    addShopperJune(servers.backend)

    await page.goto(`${site.origin}/shop/inline.html`)
    await page.locator('.pm-product-wrapper').first().waitFor()
    await page.goto(`${site.origin}/shop/map.html`)
    await page.locator('#map img').first().waitFor()
    await page.goto(`${site.origin}/shop/buy.html`)
    await page.getByRole('button', { name: 'Login / Sign Up' }).click()
    await signIn(page)
    await page.getByText('****4242', { exact: true }).click()
    await page.getByRole('button', { name: 'Add new credit card' }).click()
    // The card's number has a frame of its own, whose name ends in "field-number". Typing into it
    // shows that the policy lets this frame load and work.
    await page.frameLocator('iframe[name$=field-number]').getByRole('textbox').fill('4242')
  },
)
