import type { Browser } from 'playwright-core'
import { addShopperJune, JUNES_EMAIL } from '../../stand-ins/known-shopper'
import type { StandInServers } from '../../stand-ins/servers'
import { SHOPPER_JUNE } from '../../stand-ins/shoppers'

/** Measures the time from "Proceed to Checkout" until a signed-in shopper sees the total to pay. */
export async function measureProceedToCheckout(browser: Browser, servers: StandInServers) {
  addShopperJune(servers.backend)
  const context = await browser.newContext({ viewport: { width: 1200, height: 900 } })
  const page = await context.newPage()
  await page.goto(`${servers.site.origin}/checkout.html`)
  const moreButtons = page.getByRole('button', { name: /^One .* more$/ })
  await moreButtons.first().click()
  await page.getByRole('button', { name: 'Cart (1)' }).click()
  const cart = page.frameLocator('#cart iframe')
  await cart.getByRole('button', { name: 'Login' }).click()
  const account = page.frameLocator('#account iframe')
  await account.getByText('Continue with Email').click()
  await account.getByPlaceholder('Email *').fill(JUNES_EMAIL)
  await account.getByText('Next').click()
  await account.getByPlaceholder('Password *').fill(SHOPPER_JUNE.password)
  await account.getByRole('button', { name: 'Login' }).click()
  // The login happens in another frame; this button shows that the cart knows of it.
  await cart.getByRole('button', { name: 'Logout' }).waitFor()
  // Lets requests that follow the sign-in finish, so that they don't count below.
  await page.waitForTimeout(1000)

  const { requests } = servers.backend
  // The backend's list keeps growing, so its length is noted: 40 before and 43 after would give 3.
  const requestsBefore = requests.length
  const start = performance.now()
  await cart.getByRole('button', { name: 'Proceed to Checkout' }).click()
  await cart.locator('.payment-total').waitFor()
  const ms = performance.now() - start
  await context.close()
  return { ms, requests: requests.length - requestsBefore }
}
