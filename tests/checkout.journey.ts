import type { Page } from 'playwright-core'
import { expect } from 'vitest'
import { PROVIDENCE } from '../stand-ins/backend/shop/stores'
import { Customer } from '../stand-ins/backend/state/customer'
import { JUNES_EMAIL, knowJune } from '../stand-ins/known-shopper'
import { ADA, JUNE } from '../stand-ins/shoppers'
import type { World } from '../stand-ins/world'
import { journey } from './journey'

/** With a bottle in the cart, by way of a sign-in, to an order that can be placed. */
async function proceed(page: Page, { site }: World) {
  await page.goto(`${site.origin}/checkout.html`)
  const more = page.getByRole('button', { name: /^One .* more$/ })
  await more.first().click()
  await page.getByRole('button', { name: 'Cart (1)' }).click()
  const cart = page.frameLocator('#cart iframe')
  await cart.getByRole('button', { name: /^Increase/ }).click()
  await page.getByRole('button', { name: 'Cart (2)' }).waitFor()
  await cart.getByRole('button', { name: 'Proceed to Checkout' }).click()

  await signIn(page, JUNES_EMAIL, JUNE.password)
  await cart.getByRole('button', { name: 'Pickup' }).click()
  const total = cart.locator('.payment-total .pm-figure')
  await total.waitFor()
  // Until the new bill is there, the one for a delivery shows.
  await cart.getByText('Delivery Fee').waitFor({ state: 'hidden' })
  return { cart, total, order: cart.getByRole('button', { name: 'Place Order' }) }
}

async function signIn(page: Page, email: string, password: string) {
  const account = page.frameLocator('#account iframe')
  await account.getByText('Continue with Email').click()
  await account.getByPlaceholder('Email *').fill(email)
  await account.getByText('Next').click()
  await account.getByPlaceholder('Password *').fill(password)
  await account.getByRole('button', { name: 'Login' }).click()
}

journey('from the shelf to a placed order, with a sign-in on the way', async ({ page, world }) => {
  const june = knowJune(world.backend)
  const { cart, total, order } = await proceed(page, world)
  world.backend.faults.refuse('placeOrder', { result: 20, description: 'The card was declined.' })
  await order.click()
  await cart.getByText('The card was declined.').waitFor()
  world.backend.faults.heal()

  const shown = await total.textContent()
  await order.dblclick()
  await cart.getByText('Thank you!').waitFor()
  await page.getByText(`Sold for ${shown}.`).waitFor()
  await page.getByRole('button', { name: 'Cart (0)' }).waitFor()
  expect(june.orders.get(PROVIDENCE)).toHaveLength(1)
})

journey('after a lost answer only she says whether to order again', async ({ page, world }) => {
  const june = knowJune(world.backend)
  const { cart, order } = await proceed(page, world)
  world.backend.faults.break('placeOrder', 503)
  await order.click()
  await cart.getByRole('alert').getByText('we do not know whether it has your order').waitFor()
  world.backend.faults.heal()
  await cart.getByRole('button', { name: 'Order Again' }).click()
  await cart.getByRole('button', { name: 'Cancel' }).click()
  expect(june.orders.get(PROVIDENCE)).toBeUndefined()
  await cart.getByRole('button', { name: 'Order Again' }).click()
  await cart.getByRole('button', { name: 'Yes' }).click()
  await cart.getByText('Thank you!').waitFor()
  expect(june.orders.get(PROVIDENCE)).toHaveLength(1)
})

journey(
  'a page that was left while it ordered tells of the order later',
  async ({ page, world }) => {
    const june = knowJune(world.backend)
    const { cart, total, order } = await proceed(page, world)
    const shown = await total.textContent()
    const held = world.backend.faults.hold('placeOrder')
    await order.click()
    await held.arrived()
    await page.reload()
    await page.getByText(`Sold for ${shown}.`).waitFor()
    await page.getByRole('button', { name: 'Cart (0)' }).click()
    await cart.getByText('Thank you!').waitFor()
    held.releaseAll()
    expect(june.orders.get(PROVIDENCE)).toHaveLength(1)
  },
)

journey(
  'a session that ended is told, and the next shopper finds no gift of the last one',
  async ({ page, world, context }) => {
    knowJune(world.backend)
    const { name, email, phone_number: phone, password } = ADA
    world.backend.shop.customers.push(new Customer({ name, email, phone, password }))
    const { cart, order } = await proceed(page, world)
    const gift = cart.getByText("It's a gift")
    await gift.click()
    await cart.getByPlaceholder('Recipients Name').fill('Rose')
    await cart.getByPlaceholder('Phone Number (required)').fill('4015550199')
    await cart.getByRole('button', { name: 'Set' }).click()
    await cart.getByText('Rose').waitFor()

    await context.clearCookies()
    await order.click()
    await cart.locator('.pm-popup').getByText('Please sign in first.').waitFor()
    await cart.getByRole('button', { name: 'ok' }).click()
    await cart.getByRole('button', { name: 'Proceed to Checkout' }).click()
    await signIn(page, email, password)
    await gift.waitFor()
    expect(await cart.getByText('Rose').count()).toBe(0)
  },
)
