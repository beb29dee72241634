/*
 * Drives the search page at /find/ in a browser: suggestions, filters, sorting, the way back from
 * a product, banner reports and the phone layout. The extended test opens the page and waits for a
 * first product tile before it hands the page over as shop, so the steps begin on a filled list.
 * What the page shows is read through locators, and what it has sent is read from the requests
 * that the test's own backend records.
 */
import type { Page } from 'playwright-core'
import { expect } from 'vitest'
import { journey } from './journey'

const tiles = (page: Page) => page.locator('.pm-product-wrapper')
const searchBox = (page: Page) => page.locator('#search-box-input')

const test = journey.extend<{ shop: Page }>({
  shop: async ({ page, servers }, use) => {
    await page.goto(`${servers.widgets.origin}/find/`)
    await tiles(page).first().waitFor()
    await use(page)
  },
})

test('suggestions complete a few letters to the name of a bottle', async ({ shop }) => {
  await searchBox(shop).pressSequentially('re')
  await shop.locator('.search-results').getByText('Red', { exact: true }).waitFor()
  await searchBox(shop).fill('barb')
  // Tab takes over the suggestion, so it has to be on the screen first: barb and era give barbera.
  await shop.locator('[data-hook="search-box-suggestion"]', { hasText: 'era' }).waitFor()
  await shop.keyboard.press('Tab')
  await expect.poll(() => searchBox(shop).inputValue()).toBe('barbera')
  await shop.keyboard.press('Enter')
  await expect.poll(() => tiles(shop).count()).toBe(1)
  await shop.locator('.search-results').waitFor({ state: 'detached' })

  await searchBox(shop).press('Escape')
  // Escape in the search box ends the search, and the list grows from the 1 match back to its 18
  // tiles.
  await expect.poll(() => tiles(shop).count()).toBe(18)
})

test('a list can be filtered and sorted, and retried after an error', async ({ shop, servers }) => {
  await shop.getByLabel('France').check()
  await expect.poll(() => tiles(shop).count()).toBeLessThan(18)
  await shop.getByLabel('Italy').check()
  await shop.getByRole('button', { name: 'Trending' }).click()
  await shop.getByRole('button', { name: 'Price: High to Low' }).click()
  await tiles(shop).first().getByText('Rosé de Saignée').waitFor()
  expect(await shop.getByLabel('France').isChecked()).toBe(true)

  // The fault is set before the filter changes, because that change starts the search that has to
  // fail. It is healed before the click on Try again, or the second search would fail too.
  servers.backend.faults.break('merchants.search', 500)
  await shop.getByLabel('France').uncheck()
  const tryAgain = shop.getByRole('button', { name: 'Try again' })
  await tryAgain.waitFor()
  servers.backend.faults.heal()
  await tryAgain.click()
  await tiles(shop).first().waitFor()
})

test('the back button returns from a product to the same position in the list, without a new search', async ({
  shop,
  servers,
}) => {
  await shop.getByRole('button', { name: 'Next', exact: true }).click()
  await shop.getByRole('button', { name: 'Back', exact: true }).waitFor()
  // The position is measured only after the new page of the list has scrolled to its top. During
  // the scrolling it would not be the one to return to.
  const isAtTop = () => shop.evaluate(() => document.documentElement.scrollTop === 0)
  await expect.poll(isAtTop).toBe(true)

  const name = tiles(shop).nth(13).locator('.name > *')
  await name.scrollIntoViewIfNeeded()
  // The distance from the top of the window, not of the document, so it changes when the page
  // scrolls. It is rounded, so that fractions of a pixel don't matter.
  const currentPosition = async () => Math.round((await name.boundingBox())!.y)
  const position = await currentPosition()
  const searches = () =>
    servers.backend.requests.filter(({ operation }) => operation === 'merchants.search').length
  // Counted just before the click, so the searches for the first two pages of the list don't
  // disturb the comparison at the end.
  const before = searches()
  await name.click()
  await shop.getByRole('heading', { name: 'Product' }).waitFor()
  await shop.goBack()
  await name.waitFor()
  await expect.poll(currentPosition).toBe(position)
  expect(searches()).toBe(before)
})

test('seen, swiped and tapped banners are reported', async ({ shop, servers }) => {
  const reports = () =>
    servers.backend.requests
      .filter(({ operation }) => operation === 'widgetStat.event')
      .map(({ parameters }) => {
        const { image_url, merchant_id } = parameters.event_params as Record<string, string>
        expect([parameters.widget_name, merchant_id?.length]).toEqual(['StoreFrontWidget', 24])
        return `${parameters.event_name} ${image_url?.match(/\w+(?=\.svg)/)}`
      })
  // Two reports that are sent at the same time can arrive in any order.
  await expect.poll(() => reports().sort()).toEqual(['banner_seen bubbles', 'banner_seen harvest'])
  const first = shop.locator('.promo-banners').first()
  await first.hover()
  await first.getByRole('button', { name: 'Switch to Next Item' }).click()
  // The two reports from before stay in the list, so from here on it only has to contain the new
  // one.
  await expect.poll(reports).toContain('banner_swiped bubbles')
  await first.locator('.pm-active-slide-item .promo-banner').click()
  await expect.poll(reports).toContain('banner_click bubbles')
  await expect.poll(() => shop.url()).toContain('sparkling')
})

test('on a phone the filter covers the list until it is closed', async ({ shop }) => {
  // The page has already loaded in a wide window, so its layout also has to follow a change of
  // size.
  await shop.setViewportSize({ width: 360, height: 740 })
  const openFilter = async () => {
    await shop.getByRole('button', { name: 'Filter' }).click()
    await shop.getByRole('dialog').waitFor()
  }
  await openFilter()
  await shop.keyboard.press('Escape')
  await shop.getByRole('dialog').waitFor({ state: 'detached' })
  await openFilter()
  await shop.getByRole('button', { name: 'Country' }).click()
  for (const country of ['Spain', 'Italy']) await shop.getByLabel(country).check()
  await shop.getByRole('button', { name: 'Back' }).click()
  await shop.getByRole('button', { name: /Country (Spain, Italy|Italy, Spain)/ }).waitFor()
  await shop.getByRole('button', { name: 'Close' }).click()
  await shop.getByRole('dialog').waitFor({ state: 'detached' })
  await openFilter()
})
