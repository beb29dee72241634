import type { Page } from 'playwright-core'
import { expect } from 'vitest'
import { NEWPORT_ID, PROVIDENCE_ID } from '../stand-ins/backend/shop/stores'
import { addShopperJune, JUNES_EMAIL } from '../stand-ins/known-shopper'
import { SHOPPER_JUNE } from '../stand-ins/shoppers'
import { journey } from './journey'

const CHAMPAGNE = 'Maison Delorvaux Brut Réserve'
const BAROLO = 'Cascina Vellorotta Barolo'

const button = (page: Page, name: string | RegExp) =>
  page.getByRole('button', { name, exact: true }).first()

async function selectStore(page: Page, name: string) {
  await button(page, new RegExp(name)).click()
  await button(page, `Select Store : ${name}`).click()
}

journey(
  'a shopper moves an order to another store that delivers to the address',
  async ({ page, servers }) => {
    const june = addShopperJune(servers.backend)
    const { database } = servers.backend
    for (const store of database.stores) delete store.app_notification
    // Newport doesn't deliver at night, but this test can run at any hour.
    database.getStore(NEWPORT_ID).delivery_hours = database.getStore(PROVIDENCE_ID).delivery_hours
    const app = `${servers.widgets.origin}/store_mobile/#/?app-id=house`
    await page.setViewportSize({ width: 360, height: 780 })
    await page.goto(app)
    await button(page, 'Choose my store').click()
    await page.getByLabel('Enter your zip code').fill('02840')
    await page.keyboard.press('Enter')
    await button(page, 'Deliver it to me').click()
    await page.getByText('1 stores').waitFor()
    // An app can have more than a thousand stores, so it loads them only once.
    const storeLists = servers.backend.requests.filter(
      ({ operation }) => operation === 'merchants.getMultipleDetails',
    )
    expect(storeLists).toHaveLength(1)
    // "Back" from the map leads to the list, not to the question before.
    await button(page, /Tarrow & Finch Newport/).click()
    await button(page, 'Select Store : Tarrow & Finch Newport').waitFor()
    await button(page, 'Back').click()
    await selectStore(page, 'Tarrow & Finch Newport')
    await button(page, 'Yes').click()
    await button(page, CHAMPAGNE).click()
    await button(page, `Add To Cart : ${CHAMPAGNE}`).click()
    await button(page, 'Cart 1').waitFor()

    await button(page, 'Back').click()
    await button(page, 'Tarrow & Finch Newport').click()
    await button(page, 'Search for a product').click()
    await page.getByRole('searchbox').fill('barolo')
    await button(page, BAROLO).click()
    await button(page, 'Your cart at Tarrow & Finch Newport waits for you there.').waitFor()
    await page.getByRole('heading', { name: BAROLO }).waitFor()
    await button(page, 'Cart').waitFor()
    await button(page, `Add To Cart : ${BAROLO}`).click()
    await button(page, 'Cart 1').waitFor()

    // After a restart the app opens the chosen store without asking for it.
    await page.goto('about:blank')
    await page.goto(app)
    await button(page, 'Yes').click()
    await button(page, 'Tarrow & Finch Providence').click()
    await button(page, 'Choose my store').click()
    await button(page, /Skip/).click()
    // The question that was skipped has such a field, too.
    await page.getByText('3 stores').waitFor()
    // The list of stores doesn't cover the suggestions for the address.
    const address = page.getByRole('combobox')
    await address.fill('12 Thames')
    await page.getByRole('option').click({ trial: true })
    await address.fill('')
    await selectStore(page, 'Tarrow & Finch Newport')
    await button(page, 'Cart 1').click()

    await button(page, 'Proceed to Checkout').click()
    await button(page, 'Continue with Email').click()
    await page.getByPlaceholder('Email *').fill(JUNES_EMAIL)
    await button(page, 'Next').click()
    await page.getByPlaceholder('Password *').fill(SHOPPER_JUNE.password)
    await button(page, 'Login').click()
    await page.getByText('does not deliver to this address').first().waitFor()
    await button(page, 'Change').click()
    await button(page, 'Select Store : Tarrow & Finch Providence').click()
    // The cart at Providence still contains the Barolo, and now also gets the Champagne from the cart at
    // Newport. The shopper sees both before paying.
    await button(page, BAROLO).waitFor()
    await button(page, 'Proceed to Checkout').click()
    // "Place Order" works only when the bill of the new store, Providence, shows.
    await page.getByText('does not deliver to this address').first().waitFor({ state: 'hidden' })
    await page.locator('.payment-total .pm-figure:visible').waitFor()
    await button(page, 'Place Order').click()
    await page.getByText('Thank you!').waitFor()
    const [order] = june.orders.get(PROVIDENCE_ID)!
    expect(order!.single_product_orders!.map(({ product }) => product.name).sort()).toEqual([
      BAROLO,
      CHAMPAGNE,
    ])
  },
)
