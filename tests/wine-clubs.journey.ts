import { expect } from 'vitest'
import { JUNES_EMAIL, knowJune } from '../stand-ins/known-shopper'
import { JUNE } from '../stand-ins/shoppers'
import { journey } from './journey'

journey('a guest joins a club, and finds it again as a member', async ({ page, world }) => {
  const june = knowJune(world.backend)
  await page.goto(`${world.site.origin}/shop/join.html`)
  const clubs = page.frameLocator('#clubs iframe')
  const cart = page.frameLocator('#pellmora-cart-iframe')
  const account = page.frameLocator('#pellmora-customer-profile-iframe')
  await clubs.getByRole('button', { name: 'The Cellar Two' }).click()
  await page.waitForURL('**/join.html?club-id=cellar-two')
  await clubs.getByRole('button', { name: 'Subscribe Now' }).click()
  await account.getByText('Continue with Email').click()
  await account.getByPlaceholder('Email *').fill(JUNES_EMAIL)
  await account.getByRole('button', { name: 'Next' }).click()
  await account.getByPlaceholder('Password *').fill(JUNE.password)
  await page.keyboard.press('Enter')

  await cart.getByRole('button', { name: 'Pickup' }).click()
  await cart.getByText('The Cellar Two$131.61 every month').waitFor()
  await cart.getByRole('button', { name: 'Join Now' }).click()
  await cart.getByText('For joining our The Cellar Table!').waitFor()
  expect([...june.subscriptions.keys()]).toEqual(['cellar-two'])
  await cart.getByRole('button', { name: 'Done' }).click()

  await clubs.getByText('See my subscription details').click()
  await cart.getByText('Next Pickup Date:').waitFor()
  await cart.getByRole('button', { name: 'Done' }).click()
  await page.goto(`${world.site.origin}/shop/join.html`)
  await clubs.getByText('Subscribed').waitFor()
})
