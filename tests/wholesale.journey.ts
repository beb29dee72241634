import { expect } from 'vitest'
import { addShopperJune } from '../stand-ins/known-shopper'
import { journey } from './journey'
import { signInAt } from './sign-in'

journey(
  'a wholesale customer gets a cart only after the store has approved the account',
  async ({ page, servers }) => {
    const june = addShopperJune(servers.backend)
    await page.goto(`${servers.site.origin}/shop/wholesale.html`)
    // Storage belongs to an origin, so the page must be open before this is set. The reload lets
    // its scripts see the value from the start.
    await page.evaluate(`localStorage.setItem('ageVerified', 'true')`)
    await page.reload()
    const shop = page.frameLocator('#pellmora-store-front-iframe')
    const account = page.frameLocator('#pellmora-customer-profile-iframe')
    const cart = page.locator('#pellmora-cart-button')
    const signIn = () => signInAt(account)
    await page.getByRole('button', { name: 'Profile' }).click()
    await signIn()
    await page.getByText('Your account is pending verification.').waitFor()
    // Sends the event straight to the element, without Playwright's check that nothing covers it.
    await shop
      .getByLabel(/to the cart$/)
      .first()
      .dispatchEvent('click')
    // Shows that the shop has reacted to the click, so the check below doesn't run too early.
    await shop.getByRole('button', { name: 'Increase Quantity' }).first().waitFor()
    expect(await cart.isVisible()).toBe(false)

    june.buysWholesale = true
    await account.getByText('Logout').click()
    // Set between the sign-out and the sign-in, so that it hits the second sign-in. It is healed
    // before “Try again” is clicked.
    servers.backend.faults.break('getMerchantRelatedInfo', 500)
    await signIn()
    const tryAgain = page.getByRole('button', { name: 'Try again' })
    await tryAgain.waitFor()
    servers.backend.faults.heal()
    await account.getByRole('button', { name: 'Close' }).click()
    await tryAgain.click()
    // The page reloads, because approved customers have other prices.
    await page.getByText('Your account is pending verification.').waitFor({ state: 'detached' })
    await cart.locator('.badge').getByText('1').waitFor()
  },
)
