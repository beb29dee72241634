/*
 * Checks what the widgets do to a merchant's page: the purchases they report to the Google and
 * Facebook trackers, the callbacks they leave behind, and the colours they impose. The purchase
 * tests share one order and two expected reports, and report the purchase before they read
 * anything. Reports arrive some time after the call, so the tests poll the recorded commands, and
 * look for absent things only once the awaited report is there.
 */
import type { Page } from 'playwright-core'
import { expect } from 'vitest'
import { journey } from './journey'

const order = {
  order_id: 'order-7',
  affiliation: 'Tarrow & Finch',
  total_amount: 48.5,
  tax: 3.5,
  items: [{ id: 'rioja', name: 'Rioja', quantity: 2, price: '22.50' }],
}
/**
 * The total already contains the tax: 2 × 22.50 + 3.50 = 48.50. Both trackers get it as the value,
 * and Google gets the items as they are, with the price still a string.
 */
const expectedGoogleReport = {
  transaction_id: 'order-7',
  affiliation: 'Tarrow & Finch',
  value: 48.5,
  currency: 'USD',
  tax: 3.5,
  items: order.items,
  send_to: ['G-TARROW'],
}
/**
 * num_items is 2 for one entry with quantity 2, so it isn't the number of entries.
 */
const expectedFacebookReport = {
  currency: 'USD',
  value: 48.5,
  contents: [{ id: 'rioja', quantity: 2 }],
  content_ids: ['rioja'],
  num_items: 2,
  content_type: 'product_group',
}

/** Reports a purchase on a merchant's page. The two frames on this page must not report it again. */
async function openPageAndReportPurchase(page: Page, site: string) {
  await page.goto(`${site}/windows.html`)
  await page.waitForSelector('#state.button-pellmora')
  await page.evaluate(`pellmoraWidget.analytics.makeCall('purchase', ${JSON.stringify(order)})`)
}

/**
 * The trackers put the event's name at different positions and write it as purchase or Purchase,
 * so this looks at each word of a command and ignores case.
 */
const findPurchases = (commands: unknown) =>
  (commands as unknown[][]).filter(command => command.some(word => /^purchase$/i.test(`${word}`)))

journey('a merchant’s page reports a purchase to each tracker once', async ({ servers, page }) => {
  await openPageAndReportPurchase(page, servers.site.origin)
  // The array may not exist until a tracker has started. It counts as empty until then, so that
  // the poll goes on.
  const received = async (tracker: string) =>
    findPurchases((await page.evaluate(`window.${tracker}`)) ?? [])
  await expect
    .poll(() => received('googleTagCommands'))
    .toEqual([['event', 'purchase', expectedGoogleReport]])
  await expect
    .poll(() => received('facebookPixelCommands'))
    .toEqual([['trackSingle', 'P-TARROW', 'Purchase', expectedFacebookReport]])
})

journey(
  'a report from a frame leaves no pending callback on the merchant’s page',
  async ({ servers, page }) => {
    await page.goto(`${servers.site.origin}/windows.html`)
    await page.waitForSelector('#state.button-pellmora')
    // This call runs in a hidden frame of ours. The frame reports the location to the merchant's page.
    await page.evaluate(
      `pellmoraWidget.utils.remote_function.call('sendLocationStat', { lat: 1, lng: 2 })`,
    )
    await expect
      .poll(() => page.evaluate('JSON.stringify(googleTagCommands)'))
      .toContain('"latlng"')
    const pendingCallbacks = await page.evaluate(
      '[...pellmoraWidget.utils.messages.callbacks.keys()]',
    )
    expect(pendingCallbacks).not.toContainEqual(expect.stringMatching(/^Analytics.*_response/))
  },
)

journey(
  'trackers that the page already has are used and not loaded again',
  async ({ servers, page }) => {
    // An init script runs before the page's own scripts, so the widgets find both functions in
    // place. The one shared array also shows the order: Google first, then Facebook.
    await page.addInitScript(`
    reported = []
    gtag = fbq = (...command) => { reported.push(command) }`)
    await openPageAndReportPurchase(page, servers.site.origin)
    await expect
      .poll(async () => findPurchases(await page.evaluate('reported')))
      .toEqual([
        ['event', 'purchase', expectedGoogleReport],
        ['trackSingle', 'P-TARROW', 'Purchase', expectedFacebookReport],
      ])
    expect(await page.locator('script[src*="analytics-"]').count()).toBe(0)
  },
)

journey(
  'a store’s colours override the page’s own rules, and can be changed',
  async ({ servers, page }) => {
    await page.goto(`${servers.site.origin}/windows.html`)
    await page.waitForSelector('#state.button-pellmora')
    // The id makes these rules weigh more than a class alone, so the text would be red if the
    // store's colours didn't override them.
    await page.evaluate(`
    document.body.insertAdjacentHTML('beforeend', \`
      <style>#wines .pm-primary-color, #wines .pm-btn { color: red }</style>
      <div id="wines">
        <a class="pm-primary-color">Reds</a>
        <button class="pm-btn">Buy</button>
        <p class="pm-secondary-alt-background">Sold out</p>
      </div>\`)`)
    const colorsOf = (selector: string) =>
      page.locator(selector).evaluate(element => {
        const { color, backgroundColor } = getComputedStyle(element)
        return [color, backgroundColor]
      })
    const [wine, green, white] = ['rgb(122, 31, 61)', 'rgb(47, 74, 60)', 'rgb(255, 255, 255)']
    expect(await colorsOf('#wines .pm-primary-color')).toEqual([wine, 'rgba(0, 0, 0, 0)'])
    expect(await colorsOf('#wines .pm-btn')).toEqual([white, green])

    await page.evaluate(`pellmoraWidget.utils.color_scheme.updateFromConfig({
    main_color: 'navy', alt_color: '#ffd54a', alt_back_color: 'rgb(20 30 40)' })`)
    await expect
      .poll(() => colorsOf('#wines .pm-primary-color'))
      .toEqual(['rgb(0, 0, 128)', 'rgba(0, 0, 0, 0)'])
    // A pale button has black text: white text would be illegible.
    expect(await colorsOf('#wines .pm-btn')).toEqual(['rgb(0, 0, 0)', 'rgb(255, 213, 74)'])
    const [text, background] = await colorsOf('#wines .pm-secondary-alt-background')
    expect(background).toBe('rgb(20, 30, 40)')
    // This matches 88% white over the background, for each channel. For red: 0.88 × 255 + 0.12 ×
    // 20 = 226.8, which rounds to 227.
    expect(text).toBe('rgb(227, 228, 229)')
  },
)
