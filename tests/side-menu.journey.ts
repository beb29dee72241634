/*
 * Journeys through the menu of buttons on a merchant's page, and from a notification or a
 * product's link into the site. `openPageWithMenu` builds a small page whose own script makes the
 * cart, and the first journey uses it to hold back the cart's document. The others visit the
 * site's ready pages, after a change to the store's notification in the backend.
 */
import type { Page } from 'playwright-core'
import { expect } from 'vitest'
import { PROVIDENCE_ID } from '../stand-ins/backend/shop/stores'
import type { StandInServers } from '../stand-ins/servers'
import { journey } from './journey'

/** Opens a merchant's page with our side menu. The page's own script creates the cart that the menu opens. */
async function openPageWithMenu(page: Page, servers: StandInServers) {
  // `setContent` replaces the document but not its address, so this visit gives the page the
  // site's origin instead of that of an empty tab.
  await page.goto(servers.site.origin)
  await page.setContent(`<!doctype html><title>A shop</title>
    <div id="cart-panel"><div id="cart"></div></div>
    <script src="${servers.widgets.origin}/pellmora-widget-bundle.js"></script>
    <script>
      addEventListener('PM_pellmoraWidgetReady', async () => {
        const pmw = pellmoraWidget
        for (const Provider of [pmw.CartAndProfileProvider, pmw.StoreFrontProvider]) {
          const provider = new Provider({ webId: 'tarrow-finch' })
          await provider.getConfig()
          provider.deployMenu()
        }
        const panel = document.getElementById('cart-panel')
        pmw.cartContainer = new pmw.Container(panel, () => {
          pmw.cart = new pmw.CartWidget('cart', { disable_location_hash_sync: true })
        })
        pmw.cartContainer.setDisplayMode('sideMenu')
      })
    </script>`)
  await page.locator('#pellmora-cart-iframe').waitFor({ state: 'attached' })
}

journey(
  'the side menu opens the cart’s panel even if the cart never loads',
  async ({ servers, context, page }) => {
    // The handler neither answers nor aborts the request, so the cart's document stays pending
    // instead of failing.
    await context.route(/widget_mobile/, () => {})
    await openPageWithMenu(page, servers)
    const menu = page.locator('.pellmora-menu-buttons-container')
    await expect
      .poll(() => menu.getByRole('button').evaluateAll(buttons => buttons.map(({ id }) => id)))
      .toEqual(['pellmora-cart-button', 'pellmora-customer-profile-button'])
    const cart = menu.getByRole('button', { name: 'Cart' })
    const panel = page.locator('.cart-panel')
    const isOpen = () => panel.evaluate(({ classList }) => classList.contains('opened'))
    // The second click of the pair must not close the panel that the first one opens.
    await cart.dblclick()
    await expect.poll(isOpen).toBe(true)
    // Right after it has opened, the panel takes this for the second half of a double tap.
    const pressAndLook = async () => {
      await cart.press('Enter')
      return isOpen()
    }
    // Each poll presses Enter again, until a press comes late enough to count as a new tap and
    // closes the panel.
    await expect.poll(pressAndLook).toBe(false)
  },
)

journey(
  'the shop’s menu and notifications lead to other pages of the site',
  async ({ servers, page }) => {
    const store = servers.backend.database.getStore(PROVIDENCE_ID)
    const actions = [
      { title: 'Give one', callback: 'push.goToState', params: { state: 'giftCards' } },
    ]
    Object.assign(store, { app_notification: { ...store.app_notification, actions } })
    // This puts the store's plain page into the history, ahead of the event's link.
    await page.goto(`${servers.site.origin}/store/`)
    await page.goto(`${servers.site.origin}/store/?event-id=loire-tasting`)
    await page.waitForURL('**/events/?event-id=loire-tasting**')
    await page.goBack()
    await page
      .frameLocator('#pellmora-age-verification-iframe')
      .getByRole('button', { name: 'Yes' })
      .click()
    await page
      .frameLocator('#pellmora-store-front-iframe')
      .getByRole('button', { name: 'Give one' })
      .click()
    await page.waitForURL('**/buy-gift-cards/')
    await page.goBack()
    await page.getByRole('button', { name: 'Order History' }).click()
    await page.waitForURL('**/order-history/')
  },
)

journey.for(['/shop/', '/shop/inline.html'])(
  'on a phone, a link to a product at %s shows all of “Add To Cart” at once',
  async (path, { servers, page }) => {
    delete servers.backend.database.getStore(PROVIDENCE_ID).app_notification
    // An iPhone's browser leaves this much of its window to the page.
    await page.setViewportSize({ width: 393, height: 660 })
    await page.goto(`${servers.site.origin}${path}?product-id=aubrelune-chablis`)
    // These buttons could cover "Add To Cart", so they have to be there before anything is
    // measured.
    for (const name of ['Chat', 'Cart', 'Gift Cards'])
      await page.getByRole('button', { name, exact: true }).waitFor()
    const shop = path === '/shop/' ? page.frameLocator('#pellmora-store-front-iframe') : page
    await shop.getByRole('button', { name: 'Gift wrap' }).waitFor()
    await page.frameLocator('#pellmora-age-verification-iframe').getByText('Yes').click()
    // Looks at 5 × 5 points of the button and returns those that something else covers. On a
    // button 300 px wide, the outer points are 6 px from its sides. If the shop is in a frame, the
    // page finds only the `iframe` at a point. Outside the window `elementFromPoint` returns null,
    // which counts as covered, so the whole button has to be within the window.
    const getCoveredPlaces = async () => {
      const box = await shop.locator('#product-cart-actions .pm-btn').first().boundingBox()
      return page.evaluate(({ x, y, width, height }) => {
        const shares = [0.02, 0.25, 0.5, 0.75, 0.98]
        const places = shares.flatMap(across => shares.map(down => [across, down] as const))
        return places.filter(
          ([across, down]) =>
            !document
              .elementFromPoint(x + across * width, y + down * height)
              ?.closest('iframe, #product-cart-actions'),
        )
      }, box!)
    }
    await expect.poll(getCoveredPlaces).toEqual([])
    const header = (await page.locator('header').boundingBox())!
    const findBreadcrumbs = async () => (await shop.locator('.breadcrumbs').boundingBox())!.y
    // The breadcrumbs must not be under the header. One pixel is left for rounding: with a header
    // of 72 px, anything above 71 passes.
    await expect.poll(findBreadcrumbs).toBeGreaterThan(header.height - 1)
  },
)
