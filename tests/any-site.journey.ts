/*
 * Browser journeys that put the widgets on merchants' pages with awkward markup, styles, libraries
 * and routers. Each one calls openPage, which builds such a page on the site's origin, loads the
 * widget script and then runs the script under test. The locators it returns look into the shop's
 * frame, so journeys with an inline shop search the page itself instead. Several journeys then
 * rewrite or empty parts of the page, as plug-ins and single-page apps do, and check that the
 * widgets come back or stay usable.
 */
import type { Page } from 'playwright-core'
import { expect } from 'vitest'
import { PROVIDENCE_ID } from '../stand-ins/backend/shop/stores'
import type { StandInServers } from '../stand-ins/servers'
import { journey } from './journey'

/**
 * The assignment has no `const`, so as it stands it sets a property of the window. One case below
 * puts `const` in front, which makes a global that is no property of the window, and `init` must
 * be called there too.
 */
const INIT_SCRIPT = `pellmoraWidgetInit = () => pellmoraWidget.init({ api_key: 'tarrow-finch' })`
/**
 * The inline journey replaces the first "finch" in this text to get another web id, so that word
 * must not occur before the id.
 */
const SHOW_SHOP_SCRIPT = `new pellmoraWidget.Storefront(document.querySelector('main'), { webId: 'tarrow-finch' }).deploy()`

/** Opens a merchant's page with this markup and script. The visitor has already confirmed the age. */
async function openPage(
  page: Page,
  servers: StandInServers,
  markup: string,
  script = SHOW_SHOP_SCRIPT,
  address = '',
) {
  delete servers.backend.database.getStore(PROVIDENCE_ID).app_notification
  // Local storage belongs to an origin, so the page has to be on the site before the age is
  // stored. Setting the content afterwards keeps the origin and the address, with a query such as
  // `?category=wine`.
  await page.goto(`${servers.site.origin}/${address}`)
  await page.evaluate(`localStorage.setItem('ageVerified', 'true')`)
  // The order matters: scripts in the markup run before the widget script, and the script under
  // test runs after it.
  await page.setContent(`<!doctype html><title>Our shop</title>${markup}
    <script src="${servers.widgets.origin}/pellmora-widget-bundle.js"></script>
    <script>${script}</script>`)
  const shop = page.frameLocator('#pellmora-store-front-iframe')
  return {
    shop,
    bottles: shop.locator('.name > *'),
    offer: shop.locator('#product-cart-actions'),
  }
}

// The cases differ in how the site calls the widgets. In the delayed one, the listener for the
// ready event is added after two seconds and must be called even if the widgets were ready long
// before. The third passes the merchant's id as plain text instead of an object, and the last
// overrides how the configuration is loaded.
journey.for([
  [
    'before the script is ready',
    `function pellmoraWidgetInit() { pellmoraWidget.init({ api_key: 'tarrow-finch' }) }
    ${SHOW_SHOP_SCRIPT}`,
  ],
  [
    'from a delayed script',
    `setTimeout(() => {
      ${INIT_SCRIPT}
      addEventListener('PM_pellmoraWidgetReady', () => ${SHOW_SHOP_SCRIPT})
    }, 2000)`,
  ],
  [
    'without giving it a height',
    `${INIT_SCRIPT}
    new pellmoraWidget.Storefront(document.querySelector('main'), '${PROVIDENCE_ID}').deploy()`,
  ],
  [
    'with a class of its own',
    `const ${INIT_SCRIPT}
    class OurShop extends pellmoraWidget.Storefront {
      async loadConfig() {
        this.config = await this.provider.getConfig()
        this.merchantId = this.config.merchantId
      }
    }
    new OurShop(document.querySelector('main'), { webId: 'tarrow-finch' }).deploy()`,
  ],
])('the shop shows its products if a site adds it %s', async ([, script], { servers, page }) => {
  const { bottles } = await openPage(page, servers, '<main></main>', script)
  await bottles.first().waitFor()
  const height = async () => (await page.locator('main').boundingBox())?.height
  // `main` is empty and has no height of its own, so more than 500 pixels can come only from the
  // shop.
  await expect.poll(height).toBeGreaterThan(500)
  // Shows that the site's init function was called, whichever way it was defined.
  expect(await page.evaluate('pellmoraWidget.initParams.api_key')).toBe('tarrow-finch')
})

journey(
  'the shop’s page loads while the site’s configuration is on its way',
  async ({ servers, page }) => {
    // Not awaited here, as the wait has to begin before the page opens.
    const shopRequested = page.waitForRequest(/store_front\/$/)
    let before: { text: string | null; isVisible: boolean } | undefined
    // Holds the configuration back until the shop's page has been requested. If the widget loaded
    // its frame only after the configuration, each would wait for the other and the journey would
    // time out.
    await page.route('**/web_data/*', async route => {
      await shopRequested
      const text = await page.locator('main').textContent()
      before = { text, isVisible: await page.locator('main iframe').isVisible() }
      // Some plug-ins replace a part of the page by a copy in this way.
      await page.evaluate(`document.querySelector('main').outerHTML += ''`)
      await route.continue()
    })
    const { bottles } = await openPage(page, servers, '<main>Coming soon</main>')
    // Also fails if the configuration was never requested, because `before` would still be
    // undefined.
    await bottles.first().waitFor()
    // An invisible frame isn't in the tab order.
    expect(before).toEqual({ text: 'Coming soon', isVisible: false })
    // The site's placeholder has to be gone once the shop is there.
    expect(await page.locator('main').textContent()).toBe('')
  },
)

journey(
  'the shop and the cart still work after a plug-in rewrites the page, and the cart on a next page without the shop',
  async ({ servers, page }) => {
    // openPage has stored a confirmed age. Removing it brings the question back, so that the page
    // can be rewritten while the gate is open.
    const script = `localStorage.removeItem('ageVerified'); ${SHOW_SHOP_SCRIPT}`
    // The rule for the height beats inline styles without `!important`, and the padding takes room
    // from the shop, so both can upset its size.
    const markup = `<style>iframe { height: auto !important }</style>
      <main style="box-sizing: border-box; padding: 40px 0"></main>`
    const { shop, offer, bottles } = await openPage(page, servers, markup, script)
    // This z-index is the largest 32-bit signed integer, so no other element can outbid the banner
    // by a higher number.
    const bannerStyle = 'position: fixed; inset: auto 0 0; height: 160px; z-index: 2147483647'
    const banner = `<p style="${bannerStyle}">Cookies? Free glasses?</p>`
    // Parsing the body again replaces all its elements by copies, with the frames loading anew and
    // the listeners lost.
    const rewritePage = () => page.evaluate(`document.body.innerHTML += '${banner}'`)
    const yes = page
      .frameLocator('#pellmora-age-verification-iframe')
      .getByText('Yes', { exact: true })
    await yes.waitFor()
    await rewritePage()
    await yes.click()

    await bottles.first().click()
    await offer.getByText('Add To Cart').click()
    await page.locator('#pellmora-cart-button .badge').getByText('1').waitFor()
    await rewritePage()
    await offer.waitFor()
    // The shop has its full height when its document is no taller than the frame's window, so that
    // nothing scrolls inside the frame.
    const hasFullHeight = () =>
      shop.locator('html').evaluate(({ scrollHeight }) => scrollHeight <= innerHeight)
    await expect.poll(hasFullHeight).toBe(true)
    await page.getByRole('button', { name: 'Cart' }).click()
    const proceed = page.frameLocator('#pellmora-cart-iframe').getByText('Proceed to Checkout')
    // The trial click fails if the banner covers the button, which it could do in the lowest 160
    // pixels of the window.
    await proceed.click({ trial: true })

    // Some sites show their next page in this way, without loading it.
    await page.evaluate(`document.body.replaceWith(document.createElement('body'))`)
    // The new body is empty, so the cart button has to be put back without any shop on the page.
    await page.getByRole('button', { name: 'Cart' }).click()
    await proceed.click({ trial: true })
  },
)

journey(
  'an inline shop sells and shows its messages on a site with old libraries and a style framework',
  async ({ servers, page }) => {
    // What MooTools and Bootstrap change.
    const markup = `<main></main><style>.toast:not(.show) { display: none }</style><script>
      Event = function (event) { this.type = event.type.toLowerCase() }
      Array.from = items => [].slice.call(items)
    </script>`
    // What Prototype changes, on a page that loads it after our script.
    const script = `Array.prototype.entries = function () { return this.slice() }
      HTMLElement.prototype.remove = function () { return this.parentNode.removeChild(this) }
      ${SHOW_SHOP_SCRIPT.replace('finch', 'finch-inline')}`
    await openPage(page, servers, markup, script, '?pm-query=hoshinatsu')
    await page.locator('.name > *').first().click()
    const add = page.locator('#product-cart-actions').getByText('To Cart')
    // The third click must leave the count at 2, and the message about the stock explains why.
    for (const count of ['1', '2', '2']) {
      await add.click()
      await page.locator('#pellmora-cart-button .badge').getByText(count).waitFor()
    }
    await page.locator('#popup-message').getByText('Sorry! We only have 2').waitFor()
    const cartButton = page.locator('#pellmora-cart-button')
    expect(await cartButton.evaluate(button => getComputedStyle(button).color)).toBe(
      'rgb(255, 255, 255)',
    )
    await cartButton.click()
    await page.frameLocator('#pellmora-cart-iframe').getByText('Proceed to Checkout').click()
  },
)

journey(
  'a shop takes the full width on a site that centres its content',
  async ({ servers, page }) => {
    // The first element gets the shop in a frame and the second the inline shop, so both kinds are
    // measured side by side.
    const row = '<div id="a"></div><div id="b"></div>'
    await openPage(
      page,
      servers,
      `<main style="display: grid; place-items: center">${row}</main>`,
      `addEventListener('PM_pellmoraWidgetReady', () => {
      new pellmoraWidget.StoreFrontWidget('a', { merchant_id: '${PROVIDENCE_ID}' })
      new pellmoraWidget.StoreFrontInlineWidget('b', { merchant_id: '${PROVIDENCE_ID}' })
    })`,
    )
    await page.locator('#b .name > *').first().waitFor()
    // The elements come in the order of the document, so `main` is the first and gives the width
    // that both shops must have. Centred grid items would otherwise shrink to their content.
    const places = page.locator('main, main > div')
    const [fullWidth, ...shops] = await places.evaluateAll(all =>
      all.map(element => element.clientWidth),
    )
    expect(shops).toEqual([fullWidth, fullWidth])
  },
)

journey(
  'links and the back button scroll to the right place on a site that scrolls an inner element',
  async ({ servers, page }) => {
    // The fixed element scrolls here and the window does not, so scrolling the window alone would
    // have no effect.
    const markup = `<div style="position: fixed; inset: 0; overflow: auto">
      <img alt="Our shop" style="display: block; height: 700px"><main></main></div>`
    const { bottles, offer } = await openPage(
      page,
      servers,
      markup,
      SHOW_SHOP_SCRIPT,
      '?category=wine',
    )
    const getTop = async (index: number) => (await bottles.nth(index).boundingBox())?.y ?? -1
    // The image takes the first 700 pixels. Without scrolling, the first product could be above
    // 800 only if the shop showed less than 100 pixels before it.
    await expect.poll(() => getTop(0)).toBeLessThan(800)

    await bottles.nth(9).scrollIntoViewIfNeeded()
    const before = await getTop(9)
    await bottles.nth(9).click()
    await offer.click({ trial: true })
    await page.goBack()
    // A precision of -1 allows a difference of less than 5 pixels, so the tenth product must be
    // back almost exactly where it was.
    await expect.poll(() => getTop(9)).toBeCloseTo(before, -1)

    // Imitates a click on a link in the site's header, which the site's own router follows.
    await page.evaluate(`{
      document.querySelector('div').scrollTop = 0
      history.pushState({}, '', '/?category=beer')
      dispatchEvent(new PopStateEvent('popstate', { state: history.state }))
    }`)
    await expect.poll(() => getTop(0)).toBeLessThan(800)
  },
)

journey(
  'on a phone our buttons cover no text at the page’s end, and push no header out of the window',
  async ({ servers, page }) => {
    await page.setViewportSize({ width: 390, height: 660 })
    // With `media="not all"` the style has no effect at first, so the window scrolls. Once the
    // attribute is removed, the page has a fixed height and `#app` scrolls instead.
    const markup = `<style media="not all">
        html, body { height: 100%; margin: 0; overflow: hidden }
        #app { height: 100%; overflow: auto }
      </style>
      <div id="app"><h1>Our shop</h1><p style="height: 2000px">Bottles</p><footer>Tarrow</footer></div>`
    const script = `new pellmoraWidget.CartAndProfile({ webId: 'tarrow-finch' }).deploy()`
    await openPage(page, servers, markup, script)
    await page.getByRole('button', { name: 'Cart' }).waitFor()
    // Scrolls both the window and the body, because a script can scroll a body even if its
    // overflow is hidden.
    const scrollToEnd = () => page.evaluate('scrollTo(0, 9999); document.body.scrollTop = 9999')
    await expect
      .poll(async () => {
        await scrollToEnd()
        const footer = await page.locator('footer').boundingBox()
        return footer!.y + footer!.height
      })
      .toBeLessThanOrEqual(660 - 72)

    await page
      .locator('style')
      .first()
      .evaluate(style => style.removeAttribute('media'))
    await scrollToEnd()
    // Room added at the page's end could now be scrolled into view and push the app upwards, so
    // its top must stay at 0.
    await expect.poll(async () => (await page.locator('#app').boundingBox())?.y).toBe(0)
  },
)

journey(
  'a single-page app can show a wine club again after another page',
  async ({ servers, page }) => {
    // `showClub` is global so that the test can call it again later. Each call makes new elements,
    // as an app does when it returns to a page.
    const script = `{
      globalThis.showClub = () => {
        const main = document.querySelector('main')
        main.innerHTML = '<div></div><div></div>'
        new pellmoraWidget.WineClub(main.firstChild, '${PROVIDENCE_ID}', {}, true).deploy()
        new pellmoraWidget.Chat(main.lastChild, { merchantId: '${PROVIDENCE_ID}' }).deploy()
      }
      ${INIT_SCRIPT}
      showClub()
    }`
    await openPage(page, servers, '<main></main>', script, '?club-id=cellar-two')
    const club = page.locator('main').getByText('Club / The Cellar Two')
    await club.waitFor()
    await page.evaluate(`document.querySelector('main').textContent = 'Another page'`)
    // Emptying `main` removed the element that the chat was given, and yet its button must still
    // open it.
    await page.getByRole('button', { name: 'Chat' }).click()
    const chat = page.frameLocator('#pellmora-chat-iframe')
    await chat.getByText('Log In / Sign Up').click({ trial: true })
    await page.evaluate('showClub()')
    await club.waitFor()
  },
)

journey(
  'a single-page app can show the shop again and again, without leaving its elements behind',
  async ({ servers, page }) => {
    const showShop = `document.querySelector('main').innerHTML = '<div></div>'
      new pellmoraWidget.Storefront(document.querySelector('div'), { webId: 'tarrow-finch' }).deploy()`
    const script = `${INIT_SCRIPT}\n${showShop}`
    const { bottles } = await openPage(page, servers, '<main></main>', script)
    const chat = page.getByRole('button', { name: 'Chat' })
    // The script has shown the shop once already and each turn shows it again, so by the end it
    // has been shown four times.
    for (let visit = 0; visit < 3; visit++) {
      await bottles.first().waitFor()
      await chat.waitFor()
      await page.evaluate(`document.querySelector('main').textContent = 'Another page'`)
      await page.evaluate(showShop)
    }
    const elements = await page.locator('.pellmora-reset-all:not([id^=pellmora-container])').all()
    const ids = await Promise.all(elements.map(element => element.getAttribute('id')))
    // Keeps each id that already occurred earlier: `a, b, a` would leave `a`. Missing ids are null
    // and count as equal, so two elements without an id would fail as well.
    expect(ids.filter((id, index) => ids.indexOf(id) !== index)).toEqual([])
    // Playwright refuses to click if several elements match, so a chat button left from an earlier
    // visit would fail here.
    await chat.click()
    await page.frameLocator('#pellmora-chat-iframe').getByText('Your name').waitFor()
  },
)
