/*
 * Drives the store finder and a single store's page as a shopper would, by keyboard, click and
 * touch, in the iframes within the site's page. Each journey loads its page first and then works
 * through frame locators, which look their elements up anew at each action and so survive redraws
 * between steps. Reads that don't wait by themselves, such as the text of rows or the position of
 * a card, go through `expect.poll`, because the frames update after an action has returned.
 */
import { expect } from 'vitest'
import { journey, phoneJourney } from './journey'
import { swipe } from './swipe'

journey(
  'a shopper finds stores that have a bottle, and agrees before the cart changes to another store',
  async ({ page, servers }) => {
    await page.goto(`${servers.site.origin}/shop/stores.html`)
    await page.getByRole('button', { name: 'Who has the Barolo?' }).click()
    const stores = page.frameLocator('#barolo-stores iframe')
    // Names match by substring and without regard to case by default, so `exact` keeps out other
    // buttons with "stores" in their name.
    const list = stores.getByRole('button', { name: 'Stores', exact: true })
    const rows = stores.locator('.merchant-search-item')
    const add = stores.getByRole('button', { name: 'Add to Cart' })
    const checkout = stores.getByRole('button', { name: 'Proceed To Checkout' })
    await stores.getByRole('button', { name: 'Locate me' }).click()
    await stores.getByText('Your device does not tell where you are.').first().waitFor()
    await stores.getByRole('checkbox', { name: 'Local Bars' }).check()
    await list.press('Enter')
    // An array of one matcher also fixes the number of rows: two rows fail, even if one of them is
    // The Gilded Oar.
    const onlyBar = [expect.stringContaining('The Gilded Oar')]
    await expect.poll(() => rows.allTextContents()).toEqual(onlyBar)
    await stores.getByRole('checkbox', { name: 'Local Bars' }).uncheck()
    await rows.filter({ hasText: 'Providence' }).first().press('Enter')
    await add.press('Enter')
    await stores.getByRole('button', { name: 'Added to Cart' }).waitFor()
    // A trial click waits until the button is visible, enabled and uncovered, but doesn't press
    // it. So checkout proves open for the first store while the journey stays in the list.
    await checkout.click({ trial: true })

    await list.press('Enter')
    await rows.filter({ hasText: 'Tarrow & Finch Newport' }).press('Enter')
    await add.click()
    await stores.getByRole('button', { name: 'No, keep my cart.' }).click()
    // After "No" the cart keeps the first store's bottle, so checkout has to be disabled while
    // Newport is chosen.
    await expect.poll(() => checkout.isEnabled()).toBe(false)
    // The refusal must not be remembered: this click has to ask again, or the "Yes" button below
    // is never found.
    await add.click()
    await stores.getByRole('button', { name: 'Yes, clear my cart' }).click()
    await checkout.click()
    const cart = page.frameLocator('#pellmora-cart-iframe')
    await cart.getByText('$61.99').first().waitFor()
  },
)

journey(
  'on a phone without maps a shopper finds stores by street, and sees a store’s details',
  async ({ context, page, servers }) => {
    await page.setViewportSize({ width: 360, height: 740 })
    // Has to be in place before `goto`, or the maps script could load before the route can abort
    // it.
    await context.route('**/maps.js*', route => route.abort())
    await page.goto(`${servers.site.origin}/shop/stores.html`)
    const stores = page.frameLocator('#stores iframe')
    const rows = stores.locator('.merchant-search-item')
    await rows.filter({ hasText: 'Cask & Compass' }).waitFor()
    await stores.getByRole('button', { name: 'Search store or address' }).click()
    const search = stores.getByRole('dialog', { name: 'Pick a store' })
    await search.getByRole('combobox').fill('main street')
    await search.getByRole('combobox').press('Enter')
    // Counts within the dialog only, because the list outside it uses the same row class.
    await expect.poll(() => search.locator('.merchant-search-item').count()).toBe(2)
    await search.getByRole('button', { name: 'The Compass Kitchen' }).click()
    await stores.getByRole('button', { name: 'The Compass Kitchen', expanded: false }).click()
    await stores.getByRole('link', { name: '555-01' }).waitFor()
  },
)

phoneJourney(
  'on a phone, a merchant’s page scrolls to the card of a tapped pin and to the top of the open card, which “back” closes',
  async ({ page, servers }) => {
    await page.goto(`${servers.site.origin}/shop/stores.html`)
    const stores = page.frameLocator('#stores iframe')
    await stores.getByRole('button', { name: 'Fifth Avenue Cellars' }).tap()
    // `expanded` tells the two states of the card apart, so each locator finds nothing while the
    // card is in the other state.
    const card = stores.getByRole('button', { name: 'Fifth Avenue Cellars', expanded: false })
    const openCard = stores.getByRole('button', { name: 'Fifth Avenue Cellars', expanded: true })
    const { height } = page.viewportSize()!
    // Boxes are measured from the main window's top, also for elements in a frame. In a window 700
    // px high, the card's top has to come above 600.
    await expect.poll(async () => (await card.boundingBox())?.y).toBeLessThan(height - 100)
    await page.evaluate(() => scrollTo(0, document.body.scrollHeight))
    await card.tap()
    const header = (await page.locator('header').boundingBox())!
    await expect.poll(async () => (await openCard.boundingBox())?.y).toBeGreaterThan(header.height)
    // The cart's button would cover the button at the card's lower end.
    const cartButton = page.locator('#pellmora-cart-button')
    await cartButton.waitFor({ state: 'hidden' })
    // Going back has to close the card without leaving the page: the collapsed card and the cart's
    // button both return.
    await page.goBack()
    await card.waitFor()
    await cartButton.waitFor()
  },
)

phoneJourney('a swipe on a store’s map scrolls the page', async ({ servers, page }) => {
  await page.setViewportSize({ width: 360, height: 480 })
  await page.goto(`${servers.site.origin}/shop/store.html`)
  const store = page.frameLocator('#pellmora-store-info-iframe')
  const zoomIn = store.getByRole('button', { name: 'Zoom in' })
  await zoomIn.scrollIntoViewIfNeeded()
  const getScrollTop = () => page.evaluate(() => scrollY)
  const before = await getScrollTop()
  const { x, y } = (await zoomIn.boundingBox())!
  // A finger that moves down pulls the page back towards its top. From a `before` of 300, a result
  // under 250 passes, which leaves slack for the part of the 120 px that the browser takes to
  // recognize a scroll.
  await swipe(page, { x: x - 100, y }, { down: 120 })
  await expect.poll(getScrollTop).toBeLessThan(before - 50)
})
