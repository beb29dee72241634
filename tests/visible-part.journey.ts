/*
 * Checks what a shopper can see of the widgets when a site's header or footer, a phone's keyboard
 * or a panel takes a part of the window. Positions are compared in coordinates of the main window:
 * `boundingBox` gives those even for elements in frames, while the WebKit journey adds the frame's
 * offset itself. Widgets scroll some time after the action that causes it, so many positions are
 * polled until they fit. The journeys through history wait for a sign of each screen before the
 * next step.
 */
import { expect } from 'vitest'
import { findBrowser } from '../scripts/browser'
import type * as Widgets from '../src/widgets/base-widget'
import { journey, phoneJourney } from './journey'
import { swipe } from './swipe'
import { PHONE_SIZE, WebKit } from './webkit'

const SHOP = 'pellmora-store-front-iframe'
/**
 * Looked up while the file loads, because `skipIf` needs the answer before a journey starts.
 */
const driver = findBrowser('webkit')

/** Rounds to 4 px, because our pages can be wrong by a pixel about where a site's header ends. */
const roughly = (px: number) => 4 * Math.round(px / 4)

journey.skipIf(!driver)(
  'new screens open below the header of a merchant’s site (in WebKit, where frames can’t scroll that site)',
  async ({ servers, onTestFinished }) => {
    const webkit = new WebKit()
    // Registered before `open`, so that the browser is also closed when opening it or a later step
    // fails.
    onTestFinished(() => webkit.close())
    await webkit.open(driver!, PHONE_SIZE)
    /** How far below the site's header an element of the shop begins. */
    const distanceToHeader = async (selector: string) => {
      // An empty frame name means the site's own page. The selector goes into a string in single
      // quotes, so it can't contain any itself.
      const findEdge = (frame: string, selector: string, edge: 'top' | 'bottom') =>
        webkit.run<number>(
          frame,
          `return document.querySelector('${selector}').getBoundingClientRect().${edge}`,
        )
      const top = await findEdge(SHOP, selector, 'top')
      const frameTop = await findEdge('', `#${SHOP}`, 'top')
      // `top` counts from the frame's own top edge, so the frame's place in the window is added.
      // With the frame at -200, the element at 280 and the header ending at 80, the distance is 0.
      return roughly(frameTop + top - (await findEdge('', 'header', 'bottom')))
    }
    await webkit.goto(`${servers.site.origin}/shop/`)
    await webkit.tap('pellmora-age-verification-iframe', 'Yes')
    await webkit.tap(SHOP, 'Explore All')
    await webkit.tap(SHOP, 'Next')
    await expect.poll(() => distanceToHeader('#pm-store-front')).toBe(0)
    await webkit.tap(SHOP, 'Quill & Harrow')
    await webkit.waitForText(SHOP, 'Add To Cart')
    await expect.poll(() => distanceToHeader('.breadcrumbs')).toBe(0)
    await webkit.go('back')
    // Without this wait, the one after "forward" could be met by the bottle's screen that is still
    // showing.
    await webkit.waitForText(SHOP, 'Next')
    await webkit.go('forward')
    await webkit.waitForText(SHOP, 'Add To Cart')
    await expect.poll(() => distanceToHeader('.breadcrumbs')).toBe(0)
  },
)

phoneJourney(
  'the filter ends at the header and the footer of a merchant’s site, and “back” leads through its screens',
  async ({ page, servers }) => {
    await page.goto(`${servers.site.origin}/shop/`)
    // Gives the site a fixed footer of 92 px. It lives only in this document, so loading the page
    // again would lose it.
    await page.evaluate(() => {
      const footer = document.createElement('aside')
      footer.style.cssText = 'position: fixed; z-index: 9; inset: auto 0 0; height: 92px'
      document.body.append(footer)
    })
    await page.frameLocator('#pellmora-age-verification-iframe').getByText('Yes').click()
    const shop = page.frameLocator(`#${SHOP}`)
    await shop.getByText('Explore All').click()
    const filterButton = shop.getByRole('button', { name: 'filter' })
    await filterButton.waitFor()
    // Moves the frame's beginning 200 px above the window, so that a filter placed at the frame's
    // top would miss the header's edge.
    await page.evaluate(frame => {
      document.getElementById(frame)!.scrollIntoView()
      scrollBy(0, 200)
    }, SHOP)
    await filterButton.click()
    const header = (await page.locator('header').boundingBox())!
    const footer = (await page.locator('aside').boundingBox())!
    const findEdges = async () => {
      const { y, height } = (await shop.locator('.pm-modal').boundingBox())!
      return { top: roughly(y), bottom: roughly(y + height) }
    }
    // Only the filter's edges are rounded, so the header's height and the footer's top have to be
    // multiples of 4 themselves.
    await expect.poll(findEdges).toEqual({ top: header.height, bottom: footer.y })
    // The frame moves under the header and footer, and the open filter has to move against it to
    // keep its edges.
    await page.evaluate(() => scrollBy(0, 250))
    await expect.poll(findEdges).toEqual({ top: header.height, bottom: footer.y })

    await shop.getByRole('button', { name: 'Country' }).click()
    for (const name of ['Italy', 'France']) {
      await shop.getByText(name).last().click()
      // Each choice has to reach the URL before the next one, because the steps back below count
      // on one history entry for each.
      await page.waitForURL(`**country=${name}*`)
    }
    await page.goBack()
    // The `$` demands that nothing follows Italy, so a URL that still has a further value after it
    // doesn't pass.
    await page.waitForURL(/country=Italy$/)
    expect(await page.getByRole('button', { name: 'Cart' }).isVisible()).toBe(false)
    await page.goBack()
    await page.waitForURL(url => !url.search.includes('country'))
    // The choices are undone by now, so this step leaves the list of countries and returns to the
    // list of filters.
    await page.goBack()
    await shop.getByRole('heading', { name: 'Filters' }).waitFor()
  },
)

phoneJourney(
  'an inline shop opens a bottle at its breadcrumbs, so that its cart button is in view',
  async ({ page, servers }) => {
    await page.goto(`${servers.site.origin}/shop/inline.html?newport`)
    await page.frameLocator('#pellmora-age-verification-iframe').getByText('Yes').click()
    // An inline shop puts its elements into the site's own page, so they are looked up on `page`;
    // the age question still has a frame.
    await page.getByText('Explore All').click()
    await page.getByRole('link', { name: 'Kestrelfold' }).click()
    // The boxes below are read once and not polled, so the bottle's screen has to be filled this
    // far first.
    await page.getByText('You may also like').waitFor()
    const header = (await page.locator('header').boundingBox())!
    const breadcrumbs = (await page.locator('.breadcrumbs').boundingBox())!
    expect(roughly(breadcrumbs.y)).toBe(roughly(header.height))
  },
)

phoneJourney(
  'on a phone all values of a filter can be reached, also after a choice has shortened the page',
  async ({ page, servers }) => {
    // Answers the age question before the page's scripts run, so that no step has to dismiss it.
    await page.addInitScript(() => localStorage.setItem('ageVerified', 'true'))
    await page.goto(`${servers.site.origin}/shop/?category=wine`)
    const shop = page.frameLocator(`#${SHOP}`)
    const filterButton = shop.getByRole('button', { name: 'filter' })
    await filterButton.waitFor()
    // The text above the shop takes a part of the window.
    await page.evaluate(() => scrollBy(0, -250))
    await filterButton.tap()
    await shop.getByRole('button', { name: 'Country' }).tap()
    await shop.getByRole('heading', { name: 'Country' }).waitFor()
    // The finger goes up from 700 to 400, which scrolls the list towards its last value.
    await swipe(page, { x: 180, y: 700 }, { down: -300 })
    const getEndOfList = async () => {
      const { y, height } = (await shop.locator('.pm-modal label').last().boundingBox())!
      // Rounding down forgives a fraction of a pixel: an end at 740.6 counts as 740.
      return Math.floor(y + height)
    }
    await expect.poll(getEndOfList).toBeLessThanOrEqual(page.viewportSize()!.height)
    await shop.locator('.pm-modal').getByText('Spain').tap()
    // Waits for the shortened list of products. `attached` is enough, because the text needn't be
    // visible while the filter is open.
    await shop.getByText('No more products').waitFor({ state: 'attached' })
    const getHeight = async () => (await shop.locator('.pm-modal').boundingBox())?.height
    await expect.poll(getHeight).toBeGreaterThan(400)
  },
)

// Browsers under test have no keyboard. So this changes what the browser reports when one opens.
phoneJourney('the field in use stays above a phone’s keyboard', async ({ page, servers }) => {
  await page.setViewportSize({ width: 780, height: 360 })
  await page.goto(`${servers.site.origin}/shop/gift-cards.html`)
  await page.getByRole('button', { name: 'Profile' }).click()
  const account = page.frameLocator('#pellmora-customer-profile-iframe')
  await account.getByText('Continue with Email').click()
  const email = account.getByPlaceholder('Email *')
  await email.click()
  // Redefining the height fires no event by itself, so the resize is sent by hand. Both happen in
  // the site's window, not in the account's frame.
  await page.evaluate(() => {
    Object.defineProperty(visualViewport, 'height', { value: 180 })
    visualViewport!.dispatchEvent(new Event('resize'))
  })
  await expect
    .poll(async () => {
      const { y, height } = (await email.boundingBox())!
      // The whole field has to fit into the upper 180 px: one of 50 px passes at 100, where it
      // ends at 150, but fails at 140.
      return y > 0 && y + height < 180
    })
    .toBe(true)
})

phoneJourney(
  'a phone’s keyboard leaves room for what the shop’s search suggests',
  async ({ page, servers }) => {
    await page.goto(`${servers.site.origin}/shop/`)
    await page.frameLocator('#pellmora-age-verification-iframe').getByText('Yes').click()
    await page.evaluate(() => {
      // No resize is sent here, as the smaller height is already in place when the search field is
      // used.
      Object.defineProperty(visualViewport, 'height', { value: 420 })
    })
    const shop = page.frameLocator(`#${SHOP}`)
    await shop.getByPlaceholder('Search something...').click()
    await page.keyboard.type('rioja')
    const suggestion = shop.getByText('Rioja Crianza').first()
    // The suggestion has to begin at least 20 px above the keyboard, which starts at 420.
    await expect.poll(async () => (await suggestion.boundingBox())?.y).toBeLessThan(400)
  },
)

phoneJourney(
  'a merchant’s page scrolls only to the frame that the shopper uses',
  async ({ page, servers }) => {
    await page.goto(`${servers.site.origin}/shop/both.html`)
    const [first, second] = ['providence', 'newport'].map(store =>
      page.frameLocator(`#${store} iframe`),
    )
    await first!.getByText('Explore All').click()
    await first!.getByRole('heading', { name: 'All Products' }).waitFor()
    // The site's own script opens another screen in the other frame, most of which is below the window.
    await page.evaluate(() => {
      // The import at the top gives only types. The value comes from the global that the site's
      // page has at run time.
      const { BaseWidget } = (globalThis as unknown as { pellmoraWidget: typeof Widgets })
        .pellmoraWidget
      const route = '#/widget/64b0c7d1e2f3a4b5c6d7e802/search'
      // Takes the widget registered last, which has to be the one in the second frame, where the
      // search page is awaited next.
      BaseWidget.getRegisteredWidgets().at(-1)!.updateLocationHash(route)
    })
    await second!.locator('.search-page').waitFor()
    expect(await page.evaluate(() => scrollY)).toBe(0)
  },
)

phoneJourney(
  'in a panel, a club shows from its top, and “back” leads to the same place in the list',
  async ({ page, servers }) => {
    await page.setViewportSize({ width: 740, height: 360 })
    await page.addInitScript(() => localStorage.setItem('ageVerified', 'true'))
    await page.goto(`${servers.site.origin}/shop/`)
    await page.getByRole('button', { name: 'Our Clubs' }).tap()
    const clubs = page.frameLocator('#pellmora-wine-club-iframe')
    // In a panel the content scrolls within the frame, so the page's own `scrollY` would say
    // nothing here.
    const getScrollTop = () => clubs.locator('.pm-content').evaluate(({ scrollTop }) => scrollTop)
    // Playwright scrolls the club into view before it taps. That gives the list the position that
    // "back" has to restore.
    await clubs.getByRole('button', { name: 'The Cellar Two' }).tap()
    await clubs.getByText('Club / The Cellar Two').waitFor()
    await expect.poll(getScrollTop).toBe(0)
    await page.goBack()
    await clubs.getByRole('tab', { name: 'Plans' }).waitFor()
    // A list drawn anew would start at 0, so more than 100 shows that the earlier place came back.
    await expect.poll(getScrollTop).toBeGreaterThan(100)
  },
)

phoneJourney(
  'a link to a club shows it, and not only the site’s text above it; a page for events stays at its top',
  async ({ page, servers }) => {
    await page.setViewportSize({ width: 740, height: 360 })
    await page.goto(`${servers.site.origin}/shop/events.html?event-id=loire-tasting`)
    const event = page.frameLocator('#pellmora-events-iframe')
    await event.getByRole('heading', { name: 'Loire' }).first().waitFor()
    // The event's heading is already visible, and the page must not have scrolled to its frame.
    expect(await page.evaluate('scrollY')).toBe(0)

    await page.goto(`${servers.site.origin}/shop/join.html?club-id=cellar-two`)
    const header = (await page.locator('header').boundingBox())!
    const place = page.locator('section').first()
    // Without a box this gives 0, which differs from the header's height, so the poll goes on.
    const findTop = async () => roughly((await place.boundingBox())?.y ?? 0)
    await expect.poll(findTop).toBe(roughly(header.height))
  },
)
