/*
 * Follows one shopper through the iOS variant of the app: first start, recipe rating, invitation,
 * SMS setting and notifications. The steps share one page and one backend, and later steps rely on
 * earlier ones, such as the sign-in on the way to the invitation. Results are read from the
 * screen, and for the SMS setting from the backend's record of the shopper.
 */
import type { Page } from 'playwright-core'
import { expect } from 'vitest'
import { PROVIDENCE_ID } from '../stand-ins/backend/shop/stores'
import { addShopperJune, JUNES_EMAIL } from '../stand-ins/known-shopper'
import { SHOPPER_JUNE } from '../stand-ins/shoppers'
import { phoneJourney } from './journey'

/**
 * The action carries only a product ID. The app has to find the product by it, and the test
 * recognizes the product by its heading, "Gullhouse Fogbank".
 */
const NOTIFICATION = {
  title: 'Fresh cans from the bay',
  message: 'The hazy one never lasts the weekend.',
  additionalData: {
    actions: [
      { title: 'Open Product', callback: 'push.openProduct', params: { id: 'gullhouse-hazy-ipa' } },
    ],
  },
}

/**
 * Without `exact`, "Torrebruna Vermut Rojo" would also match the button that adds this bottle to
 * the cart.
 */
const button = (page: Page, name: string) => page.getByRole('button', { name, exact: true })

/**
 * Searches only the menu's navigation, so a button with a similar name on the screen behind it
 * doesn't count.
 */
async function openFromMenu(page: Page, entry: string) {
  await button(page, 'Menu').tap()
  await page.getByRole('navigation', { name: 'Menu' }).getByRole('button', { name: entry }).tap()
}

phoneJourney(
  'a shopper of the app rates a recipe, invites a friend, and opens notifications',
  async ({ page, servers }) => {
    const june = addShopperJune(servers.backend)
    await page.goto(`${servers.widgets.origin}/store_mobile/?native-shell=iOS`)
    await button(page, 'Yes').tap()
    await page.getByText('Enable Notification?').waitFor()
    await button(page, 'Yes').tap()
    await button(page, 'Allow').tap()
    await button(page, 'Close').tap()

    await openFromMenu(page, 'Recipes')
    await button(page, 'Harbour Negroni').tap()
    await button(page, 'Add Torrebruna Vermut Rojo to the cart').tap()
    await button(page, 'Remove Torrebruna Vermut Rojo from the cart').waitFor()
    await button(page, '5 stars').tap()
    const rated = page.getByRole('img', { name: 'Your rating counts' })
    await rated.waitFor()
    await button(page, 'Torrebruna Vermut Rojo').tap()
    await page.getByRole('heading', { name: 'Torrebruna Vermut Rojo' }).waitFor()
    await button(page, 'Back').tap()
    // The rating must still show after the visit to the product's page.
    await rated.waitFor()

    await openFromMenu(page, 'Get $10')
    await button(page, 'Login').tap()
    await button(page, 'Continue with Email').tap()
    await page.getByPlaceholder('Email *').fill(JUNES_EMAIL)
    await button(page, 'Next').tap()
    await page.getByPlaceholder('Password *').fill(SHOPPER_JUNE.password)
    await button(page, 'Login').tap()
    await button(page, 'Social').tap()
    const sheet = page.getByRole('dialog', { name: 'Share' })
    await sheet.getByText(/Use my code FRIEND-/).waitFor()
    await sheet.getByRole('button', { name: 'Share' }).tap()

    await openFromMenu(page, 'Settings')
    await page.getByLabel('Enable SMS messages').tap()
    // The setting reaches the backend some time after the tap, hence the poll. The order of the
    // channels counts, too.
    await expect.poll(() => june.offerChannels.get(PROVIDENCE_ID)).toEqual(['sms', 'email'])

    // The first notification arrives while the app is in the background, the second after the app was closed.
    for (const isClosed of [false, true]) {
      // Leaves the product's page first. Otherwise the heading from the first round could satisfy
      // the check in the second.
      await openFromMenu(page, 'About')
      // This function runs in the browser and can't see the test's constants, so both values
      // travel in the single argument that `evaluate` passes on. `void` keeps `evaluate` from
      // waiting for a result.
      const notify = ([push, isClosed]: [typeof NOTIFICATION, boolean]) =>
        void window.phone?.showNotification(push, isClosed)
      await page.evaluate(notify, [NOTIFICATION, isClosed] as [typeof NOTIFICATION, boolean])
      await button(page, 'Open Product').tap()
      await page.getByRole('heading', { name: 'Gullhouse Fogbank' }).waitFor()
    }
  },
)
