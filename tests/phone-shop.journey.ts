/*
 * Tests how a shopper finds products in the Android variant of the app: by search, filter, barcode
 * and favorites, and how a product's picture is laid out. The extended `page` fixture has already
 * confirmed the age and reached the home screen. The tests also change the backend's data and make
 * it refuse requests while the app runs, then watch how the screen reacts.
 */
import type { Locator, Page } from 'playwright-core'
import { expect } from 'vitest'
import { PROVIDENCE_ID } from '../stand-ins/backend/shop/stores'
import { addShopperJune, JUNES_EMAIL } from '../stand-ins/known-shopper'
import { SHOPPER_JUNE } from '../stand-ins/shoppers'
import { faultCookie } from '../stand-ins/simulated-faults'
import { getFocusedName, tabTo } from './by-keyboard'
import { phoneJourney } from './journey'

/** A test that begins on the app's home screen. No notification of the store covers this screen. */
const test = phoneJourney.extend<{ page: Page }>({
  // Replaces the inherited page with one that has the app open. The notification has to be deleted
  // before the app loads, or it could already be on the screen.
  page: async ({ page, servers }, use) => {
    delete servers.backend.database.getStore(PROVIDENCE_ID).app_notification
    await page.goto(`${servers.widgets.origin}/store_mobile/?native-shell=Android`)
    await button(page, 'Yes').tap()
    await button(page, 'Red wine').waitFor()
    await use(page)
  },
})

/**
 * Takes a locator as well as a page, so that a search can be limited to one dialog.
 */
const button = (place: Page | Locator, name: string) =>
  place.getByRole('button', { name, exact: true })
const title = (page: Page, text: string) => page.getByRole('heading', { level: 1, name: text })
/**
 * Counts only visible bottles, so those on a screen that is hidden at the moment don't distort the
 * numbers.
 */
const bottles = (page: Page) => page.locator('.pm-product-wrapper:visible')

async function scan(page: Page, barcode: string) {
  // Looks for the buttons only in this dialog, because the menu can still show its own "Scan" button.
  const scanner = page.locator('dialog')
  await scanner.getByRole('textbox', { name: 'Barcode' }).fill(barcode)
  await button(scanner, 'Scan').tap()
}

test('a shopper finds a bottle by its name, its price and its barcode', async ({
  servers,
  page,
}) => {
  await button(page, 'Search').tap()
  await page.locator('input:focus').waitFor()
  await page.keyboard.type('pinot')
  await button(page, 'Pinot Noir').waitFor()
  await page.keyboard.press('Enter')
  await expect.poll(() => bottles(page).count()).toBe(4)
  await button(page, 'Filter').tap()
  // The filter narrows the four results to one, and "Back" must restore all four.
  await page.getByRole('checkbox', { name: '$15 to $30' }).tap()
  await button(page, 'Done').tap()
  await title(page, '$15 to $30').waitFor()
  await expect.poll(() => bottles(page).count()).toBe(1)
  await button(page, 'Back').tap()
  await expect.poll(() => bottles(page).count()).toBe(4)

  // With no option in stock, a scan of this bottle can't fill the cart. It leads to a page with
  // the bottle's name and a list of bottles instead.
  const barbera = servers.backend.database.products.find(({ id }) => id === 'vellorotta-barbera')!
  for (const option of barbera.options) option.stock = 0
  await button(page, 'Menu').tap()
  await button(page, 'Scan').tap()
  await scan(page, '800200000014')
  await page.getByText('Was added to your cart').waitFor()
  await button(page, 'Scan another one').tap()
  await scan(page, barbera.barcode!)
  await title(page, barbera.name).waitFor()
  await bottles(page).first().waitFor()
  await button(page, 'Scan another one').tap()
  // No product has this barcode, so the app has to say so and then allow another scan.
  await scan(page, '4006381333931')
  await page.getByText("Sorry! We can't find the product you are looking for :(").waitFor()
  await button(page, 'OK').tap()

  // The cookie simulates a phone without the scanner plug-in, so it must be set before the next
  // scan starts.
  await page.context().addCookies([faultCookie({ missingPlugIn: 'barcodeScanner' })])
  await button(page, 'Scan another one').tap()
  await page.getByText('The scanner doesn’t work.').first().waitFor()
  // Of all the scans only the first has added something, so the cart holds exactly one item.
  await button(page, 'Cart 1').tap()
  await button(page, 'Cutbank Hollow Straight Bourbon').waitFor()
})

test('a shopper who opens the list of favorites signs in first, and then sees the list', async ({
  servers,
  page,
}) => {
  addShopperJune(servers.backend)
  await button(page, 'Menu').tap()
  // Opening the menu moves the focus into it, and Escape returns it to the button that opened it.
  // The Enter below relies on this.
  await expect.poll(() => getFocusedName(page)).toBe('Sign In / Sign Up')
  await page.keyboard.press('Escape')
  await expect.poll(() => getFocusedName(page)).toBe('Menu')

  await page.keyboard.press('Enter')
  await tabTo(page, 'My Favorites')
  await page.keyboard.press('Enter')
  await button(page, 'Log In').tap()
  await button(page, 'Continue with Email').tap()
  await page.getByPlaceholder('Email *').fill(JUNES_EMAIL)
  await page.keyboard.press('Enter')
  await page.getByPlaceholder('Password *').fill(SHOPPER_JUNE.password)
  await page.keyboard.press('Enter')
  // After the sign-in the app continues to the list that the shopper asked for, which is still
  // empty.
  await page.getByText('Mark Your Favorites!').waitFor()

  await button(page, 'Back').tap()
  const bottle = bottles(page).first()
  await bottle.getByRole('button', { name: 'to your favorites' }).tap()
  // The name is read now because this screen is left before the list can be compared with it.
  const name = (await bottle.locator('.name').textContent())!
  // The backend refuses this request until `heal()` is called, so "Try again" can succeed only
  // after that.
  servers.backend.faults.refuse('favorites.getFavorites', { result: 3, description: 'Not today.' })
  await button(page, 'Menu').tap()
  await button(page, 'My Favorites').tap()
  await page.getByText('Not today.').waitFor()
  servers.backend.faults.heal()
  await button(page, 'Try again').tap()
  await bottles(page).getByText(name).waitFor()
})

test('badges do not cover the picture of the bottle', async ({ page }) => {
  await button(page, 'Maison Delorvaux Brut Réserve').first().tap()
  const picture = page.locator('.product-picture:visible')
  await picture.getByText('Staff picks').waitFor()
  const boxOf = (part: string) => picture.locator(part).first().boundingBox()
  // Measures the gap between the lower edge of the badges and the upper edge of the bottle. Badges
  // at y = 100 with a height of 24 and a bottle at y = 130 leave 6 px. A negative number means
  // that they overlap.
  const getDistance = async () => {
    const [marks, bottle] = [await boxOf('.marks-left'), await boxOf('img.loaded')]
    return bottle!.y - marks!.y - marks!.height
  }
  // Polls because the positions can still change while the picture's layout settles.
  await expect.poll(getDistance).toBeGreaterThanOrEqual(0)
})
