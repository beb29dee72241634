/*
 * Signs in a known shopper with past orders, repeats one order from the keyboard and signs out
 * again. The account and the order history are separate frames, so a change in one has to reach
 * the other. The backend's stored cart shows what was really added.
 */
import { expect } from 'vitest'
import { PROVIDENCE_ID } from '../stand-ins/backend/shop/stores'
import { addShopperJune } from '../stand-ins/known-shopper'
import { addPastOrders } from '../stand-ins/past-orders'
import { tabTo } from './by-keyboard'
import { journey } from './journey'
import { signInAt } from './sign-in'

journey(
  'a shopper buys an old order again, and a sign-out hides the orders',
  async ({ page, servers }) => {
    const june = addShopperJune(servers.backend)
    addPastOrders(servers.backend, june)
    await page.goto(`${servers.site.origin}/shop/orders.html`)
    const orders = page.frameLocator('#pellmora-order-history-iframe')
    const account = page.frameLocator('#pellmora-customer-profile-iframe')
    await orders.getByRole('button', { name: 'Log In' }).click()
    await signInAt(account)

    // The shopper adds the order's first product to the cart. "Buy Again" must then add only the others.
    const order = orders.locator('.order-card', { hasText: '#TF998' })
    const tile = order.locator('.pm-product-wrapper').first()
    await tile.getByRole('button', { name: 'to the cart' }).click()
    await tile.getByRole('button', { name: 'Increase Quantity' }).click()
    await order.getByText('Order Number').click()
    await tabTo(page, 'Buy Again')
    await page.keyboard.press('Enter')
    // The first product has quantity 2 from the two taps above. "Buy Again" adds the two others
    // once and must leave the 2 alone.
    const storedQuantities = () => june.carts.get(PROVIDENCE_ID)?.map(({ quantity }) => quantity)
    await expect.poll(storedQuantities, { timeout: 20_000 }).toEqual([2, 1, 1])

    await page.getByRole('button', { name: 'Profile' }).click()
    await account.getByText('Logout').click()
    await orders.getByText('You Must Log In First').waitFor()
    // `count()` doesn't wait, so the message above has to appear first.
    expect(await orders.locator('.order-card').count()).toBe(0)
  },
)
