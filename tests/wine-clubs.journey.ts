/*
 * Follows a signed-up shopper through joining a wine club on a merchant's page, across three
 * frames: clubs, cart and account. Choosing a club changes the page's address, subscribing leads
 * through sign-in to the cart, and the browser's history steps back through the same path. The
 * first journey completes the subscription and checks the backend's record of it. The second goes
 * as far as the cart and concentrates on the address, with steps back, forward and a reload.
 */
import { expect } from 'vitest'
import { PROVIDENCE_ID } from '../stand-ins/backend/shop/stores'
import { addShopperJune } from '../stand-ins/known-shopper'
import { getFocusedName } from './by-keyboard'
import { journey } from './journey'
import { signInAt } from './sign-in'

journey('a shopper joins a club, and then sees the subscription', async ({ page, servers }) => {
  // June must exist in the backend before she signs in. The returned record is read again below,
  // to see the membership that the cart creates.
  const june = addShopperJune(servers.backend)
  await page.goto(`${servers.site.origin}/shop/join.html`)
  // Frame locators look up their frame anew at each use, so these stay valid after the page loads
  // again.
  const clubs = page.frameLocator('#pellmora-wine-club-iframe')
  const cart = page.frameLocator('#pellmora-cart-iframe')
  const account = page.frameLocator('#pellmora-customer-profile-iframe')
  await clubs.getByRole('button', { name: 'The Cellar Two' }).click()
  await page.waitForURL('**/join.html?club-id=cellar-two')
  await expect.poll(() => getFocusedName(page)).toBe('Club / The Cellar Two')
  const subscribe = clubs.getByRole('button', { name: 'Subscribe Now' })
  await subscribe.click()
  await account.getByText('Continue with Email').waitFor()
  // Matches whichever pop-up is open at the moment. The class checked next tells that it is the
  // account's and not the cart's.
  const openPopUp = page.locator('.pellmora-container-modal.opened')
  expect(await openPopUp.getAttribute('class')).toContain('customer-profile-widget-container')
  // A step back closes the pop-up and leaves the club in place, so the same button can be clicked
  // again.
  await page.goBack()
  await openPopUp.waitFor({ state: 'detached' })
  await subscribe.click()
  await signInAt(account)

  await cart.getByRole('button', { name: 'Pickup' }).click()
  // A step back from the checkout leads to the club. It must not lead to the cart, which the shopper hasn't opened.
  await page.goBack()
  await openPopUp.waitFor({ state: 'detached' })
  // June is signed in by now, so the button leads to the cart without the account's form.
  await subscribe.click()
  await cart.getByRole('button', { name: 'Pickup' }).click()
  await cart.getByText('The Cellar Two$131.61 every month').waitFor()
  await cart.getByRole('button', { name: 'Join Now' }).click()
  await cart.getByText('For joining our The Cellar Table!').waitFor()
  // The exact list also rules out a second membership from the repeated clicks on the subscribe
  // button.
  expect([...june.clubMemberships.keys()]).toEqual(['cellar-two'])
  await cart.getByRole('button', { name: 'Done' }).click()

  await clubs.getByText('See my subscription details').click()
  await cart.getByText('Next Pickup Date:').waitFor()
  await cart.getByRole('button', { name: 'Done' }).click()
  await page.goto(`${servers.site.origin}/shop/join.html`)
  await clubs.getByText('Subscribed').waitFor()

  // Older links contain the club's whole record, with the price at that time. The page shows today's
  // price.
  const club = encodeURIComponent(JSON.stringify({ id: 'cellar-two', display_amount: 99 }))
  const route = `#/widget/${PROVIDENCE_ID}/wine_club?club=${club}`
  // Going to an address that differs only in its hash doesn't load the page again. The blank page
  // in between forces a fresh start.
  await page.goto('about:blank')
  await page.goto(
    `${servers.site.origin}/shop/join.html#WineClubLocationHash=${encodeURIComponent(route)}`,
  )
  await clubs.getByText('$120.00 /month').waitFor()
  await clubs.getByText('See my subscription details').waitFor()
})

journey(
  'the page’s address decides which club shows, and a shopper can subscribe to it',
  async ({ page, servers }) => {
    addShopperJune(servers.backend)
    await page.goto(`${servers.site.origin}/shop/club.html`)
    const clubs = page.frameLocator('#pellmora-wine-club-iframe')
    const cart = page.frameLocator('#pellmora-cart-iframe')
    const waitForClub = (name: string) => page.locator('main').getByText(`Club / ${name}`).waitFor()
    // Two choices in a row leave two clubs in the history, so the steps below have somewhere to
    // go: back to The Everyday Four, forward to The Cellar Two.
    for (const name of ['The Everyday Four', 'The Cellar Two']) {
      await page.getByRole('button', { name: 'Our clubs' }).click()
      await clubs.getByRole('button', { name }).click()
      await waitForClub(name)
    }
    await page.goBack()
    await waitForClub('The Everyday Four')
    await page.goForward()
    await waitForClub('The Cellar Two')
    await page.goBack()
    // After the reload only the address can tell which club to show. A new choice must then still
    // add a step that can be undone.
    await page.reload()
    await waitForClub('The Everyday Four')
    await page.getByRole('button', { name: 'Our clubs' }).click()
    await clubs.getByRole('button', { name: 'The Cellar Two' }).click()
    await waitForClub('The Cellar Two')
    await page.goBack()
    await waitForClub('The Everyday Four')

    const account = page.frameLocator('#pellmora-customer-profile-iframe')
    await page.getByRole('button', { name: 'Subscribe Now' }).click()
    // Leaving the sign-in form leads to the list of clubs, so the club is chosen again before the
    // second attempt.
    await account.getByRole('button', { name: 'Back' }).click()
    await clubs.getByRole('button', { name: 'The Everyday Four' }).click()
    await page.getByRole('button', { name: 'Subscribe Now' }).click()
    await signInAt(account)
    await cart.getByRole('button', { name: 'Pickup' }).click()
    // The pattern fixes the club and the monthly interval but accepts any price.
    await cart.getByText(/^The Everyday Four\$.* every month/).waitFor()
  },
)
