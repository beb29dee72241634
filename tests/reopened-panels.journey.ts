/*
 * Checks that panels which stay on the page do not go on showing old data. June signs in through
 * the account panel, then the tests open panels, change something in the backend or in another
 * view, and look at what the panels and the shop show. The backend runs beside the tests and its
 * data is changed directly, so the page gets no hint of the change.
 */
import type { Page } from 'playwright-core'
import { expect } from 'vitest'
import { PANEL_NAMES } from '../src/deployers/panels/all-panels'
import { clubs } from '../stand-ins/backend/shop/clubs'
import { messages } from '../stand-ins/backend/shop/messages'
import { addShopperJune } from '../stand-ins/known-shopper'
import { addPastOrders } from '../stand-ins/past-orders'
import type { StandInServers } from '../stand-ins/servers'
import { journey } from './journey'
import { signInAt } from './sign-in'

/** What each panel shows before and after June has ordered, joined a club and so on, on another device. */
const TEXTS: Record<string, [frame: string, before: string | RegExp, after: string]> = {
  orderHistory: ['order-history', "You didn't purchase anything yet", '#TF1001'],
  wineClub: ['wine-club', 'Subscribe Now', 'Subscribed'],
  events: ['events', /^12 Tickets Available/, '7 Tickets Available'],
  notifications: ['notification', 'Harvest week is here', 'The truffles have come'],
  customerProfile: ['customer-profile', '(401) 555-0142', '(401) 555-0199'],
}
/**
 * All panels but three: the cart compares itself with the stored cart before each change, the chat has an open
 * connection, and the product card opens with another product.
 */
const panels = PANEL_NAMES.filter(name => !['cart', 'chat', 'productCard'].includes(name))

/**
 * June must already be in the backend. The age check is answered before the page loads, and the
 * function returns only when the account panel is hidden again, so that it covers nothing in the
 * steps that follow.
 */
async function openShopAsJune(page: Page, { site }: StandInServers, address: string) {
  await page.addInitScript(() => localStorage.setItem('ageVerified', 'true'))
  await page.goto(site.origin + address)
  await page.getByRole('button', { name: 'Profile' }).click()
  const account = page.frameLocator('#pellmora-customer-profile-iframe')
  await signInAt(account)
  await account.getByText('Logout').waitFor()
  await account.getByRole('button', { name: 'Close' }).click()
  await account.getByText('Logout').waitFor({ state: 'hidden' })
}

journey(
  'a panel that opens again loads again, and shows what has changed elsewhere',
  async ({ servers, page }) => {
    const { backend } = servers
    const june = addShopperJune(backend)
    await openShopAsJune(page, servers, '/shop/')

    // Only requests that name an operation count as loading.
    const getRequestCount = () => backend.requests.filter(({ operation }) => operation).length
    const openEach = async (check: (panel: string, countBefore: number) => Promise<unknown>) => {
      for (const panel of panels) {
        // The question mark keeps this waiting, and not failing, while the panel's object doesn't
        // exist yet.
        await page.waitForFunction(`pellmoraWidget.${panel}?.hasStarted`)
        // Counted right before the opening, so that the requests of the panel opened before are
        // not taken for this one's.
        const countBefore = getRequestCount()
        await page.evaluate(`pellmoraWidget.${panel}Container.open(true)`)
        await check(panel, countBefore)
      }
    }
    const findText = (panel: string, isOld: boolean) => {
      // A panel without an entry gets no texts here, so callers look into TEXTS before they call
      // this.
      const [frame, before, after] = TEXTS[panel] ?? []
      return page
        .frameLocator(`#pellmora-${frame}-iframe`)
        .getByText(isOld ? before! : after!)
        .first()
    }

    // The first round makes each panel load once. Without it, the second round would only see
    // first loads. Panels without texts are just opened.
    await openEach(async panel => TEXTS[panel] && findText(panel, true).waitFor())
    addPastOrders(backend, june)
    june.clubMemberships.set(clubs[0]!.id, {})
    // The event had 12 tickets in the first round, so a panel that keeps its old data still says
    // 12.
    backend.database.getEvent('loire-tasting').tickets!.left = 7
    messages.unshift({ title: 'The truffles have come', active: true })
    june.phone = '4015550199'
    await openEach(async (panel, countBefore) => {
      // A panel without texts has only this check: if 40 requests were counted before it opened,
      // there must be at least 41 now.
      await expect.poll(getRequestCount, { timeout: 10_000 }).toBeGreaterThan(countBefore)
      if (TEXTS[panel]) await findText(panel, false).waitFor()
    })
  },
)

journey.for(['/shop/', '/shop/inline.html'])(
  'at %s a heart that the shopper takes back in a panel is empty in the shop, too',
  async (address, { servers, page }) => {
    addShopperJune(servers.backend).favorites.add('aubrelune-chablis')
    await openShopAsJune(page, servers, address)
    const events = page.frameLocator('#pellmora-events-iframe')
    // One address has the shop in a frame, the other has it in the page itself. Both offer the
    // same search methods.
    const shop = address === '/shop/' ? page.frameLocator('#pellmora-store-front-iframe') : page
    // An open panel can hide the shop from assistive technology, so hidden hearts are included,
    // and the waits ask only that a heart exists.
    const heart = (label: string) => ({ name: `${label} your favorites`, includeHidden: true })
    const filled = heart('Remove Domaine Aubrelune Chablis from')
    const empty = heart('Add Domaine Aubrelune Chablis to')
    await shop.getByRole('button', filled).waitFor({ state: 'attached' })
    await page.getByRole('button', { name: 'Events', exact: true }).click()
    await events.getByRole('button', { name: 'Loire by the glass' }).click()
    await events.getByRole('button', filled).click()
    await shop.getByRole('button', empty).waitFor({ state: 'attached' })
    // The other way round.
    await events.getByRole('button', { name: 'Close' }).click()
    await shop.getByRole('button', empty).click()
    await events.getByRole('button', filled).waitFor({ state: 'attached' })
  },
)

journey(
  'a panel can be closed while it hides what a shopper has left',
  async ({ servers, page }) => {
    addShopperJune(servers.backend)
    await openShopAsJune(page, servers, '/shop/')
    for (const panel of ['order-history', 'customer-profile', 'cart', 'chat']) {
      const frame = page.frameLocator(`#pellmora-${panel}-iframe`)
      await frame.locator('.pm-content').first().waitFor({ state: 'attached' })
      // Visibility is inherited, but a child can turn it on again. So the button is asked
      // separately from the content.
      const findVisibility = (selector: string) =>
        frame
          .locator(selector)
          .first()
          .evaluate(element => getComputedStyle(element).visibility)
      // Browsers send this event when the shopper leaves the page.
      await frame.locator('body').evaluate(() => dispatchEvent(new Event('pagehide')))
      // Handlers of a dispatched event run before the dispatch returns, so one look without
      // polling is enough.
      expect([await findVisibility('.close-button'), await findVisibility('.pm-content')]).toEqual([
        'visible',
        'hidden',
      ])
    }
  },
)
