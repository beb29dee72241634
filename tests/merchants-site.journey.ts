import type { Page } from 'playwright-core'
import { expect } from 'vitest'
import { PROVIDENCE } from '../stand-ins/backend/shop/stores'
import { journey } from './journey'

const partsOf = (page: Page) => ({
  gate: page.frameLocator('#pellmora-age-verification-iframe'),
  shop: page.frameLocator('#pellmora-store-front-iframe'),
  cart: page.frameLocator('#pellmora-cart-iframe'),
  account: page.frameLocator('#pellmora-customer-profile-iframe'),
  openCart: () => page.getByRole('button', { name: 'Cart' }).click(),
})

journey('a newcomer finds a bottle on a merchant’s site and buys it', async ({ world, page }) => {
  await page.goto(`${world.site.origin}/shop/`)
  const { gate, shop, cart, account, openCart } = partsOf(page)
  await gate.getByText('Yes', { exact: true }).click()
  await page.getByRole('link', { name: 'Shop', exact: true }).click()
  await shop.getByRole('button', { name: 'Close' }).click()
  await shop.getByPlaceholder('Search something').fill('barolo')
  await page.keyboard.press('Enter')
  await shop.getByRole('button', { name: 'Cascina Vellorotta Barolo' }).click()
  await shop.locator('#product-cart-actions').getByText('Add To Cart').click()
  await openCart()
  await cart.getByRole('button', { name: 'Proceed to Checkout' }).click()

  await account.getByText('Continue with Email').click()
  await account.getByPlaceholder('Email *').fill('mara@example.com')
  await account.getByText('Next').click()
  await account.getByPlaceholder('Full Name *').fill('Mara Okafor')
  await account.getByPlaceholder('Password *', { exact: true }).fill('barolo-2019')
  await account.getByPlaceholder('Password Confirmation *').fill('barolo-2019')
  await account.getByRole('button', { name: 'Sign Up' }).click()

  await cart.getByRole('button', { name: 'Pickup' }).click()
  await cart.getByPlaceholder('Add Number').fill('401 555 0164')
  await cart.getByText('Add Card').click()
  await cart.getByText('New payment method').click()
  const card = { 'Card Number': '4242424242424242', Exp: '12/41', CVV: '123', Zip: '02903' }
  for (const [name, text] of Object.entries(card)) await cart.getByLabel(name).fill(text)
  await cart.getByText('Save Credit Card').click()
  await cart.getByText('Add Billing Address').click()
  await cart.getByText('Add a New Address').click()
  await cart.getByPlaceholder('Enter street address and zip code').fill('12 bene')
  await cart.getByText('12 Benefit Street').click()
  await cart.getByText('Save Address').click()
  await cart.getByRole('button', { name: 'Place Order' }).click()
  await cart.getByText('Thank you!').waitFor()
  const [mara] = world.backend.shop.customers
  expect(mara?.orders.get(PROVIDENCE)).toHaveLength(1)
})
