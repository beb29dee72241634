/*
 * Takes shoppers from a merchant's page through the cart frame and the sign-in to a placed order,
 * and disturbs them on the way: refused cards, lost answers, reloads, moved frames, expired
 * sessions and scripts that don't load. Most journeys begin with `preparePickUpOrder`, then set a
 * fault in the backend just before the step it should hit. Screen and backend are both checked,
 * since an order must be confirmed to the shopper and yet be stored only once. A fault has to be
 * healed or released before the step that should succeed.
 */
import { addDays, format } from 'date-fns'
import type { FrameLocator, Page } from 'playwright-core'
import { expect } from 'vitest'
import { formatLocalTime } from '../src/tools/local-time'
import { cardFromNonce } from '../stand-ins/backend/answers/profile'
import { PROVIDENCE_ID } from '../stand-ins/backend/shop/stores'
import { Customer } from '../stand-ins/backend/state/customer'
import { addShopperJune, JUNES_EMAIL } from '../stand-ins/known-shopper'
import type { StandInServers } from '../stand-ins/servers'
import { SHOPPER_ADA, SHOPPER_JUNE } from '../stand-ins/shoppers'
import { getFocusedName, tabTo } from './by-keyboard'
import { journey, journeyAlsoInFirefox } from './journey'
import { signInAt } from './sign-in'

/** Puts two bottles into the cart, signs in and chooses pick-up. The order can then be placed. */
async function preparePickUpOrder(page: Page, servers: StandInServers) {
  const cart = await fillCartAndSignIn(page, servers)
  // This button is in the warning about the delivery fee, which covers all other buttons.
  await cart.getByRole('button', { name: 'Change to pick up' }).click()
  await waitForPickUpBill(cart)
  // Locators look up their element at each use, so these still work after the frame has been
  // reloaded or moved.
  return { cart, total: totalIn(cart), order: cart.getByRole('button', { name: 'Place Order' }) }
}

const totalIn = (cart: FrameLocator) => cart.locator('.payment-total .pm-figure')

/** Waits for the bill of a pick-up. Before it shows, "Place Order" doesn't work. */
async function waitForPickUpBill(cart: FrameLocator) {
  // The order of these two waits matters. Without any bill there is no "Delivery Fee" either, so
  // the second wait alone would end at once.
  await totalIn(cart).waitFor()
  // The bill for a delivery stays until the new one arrives.
  await cart.getByText('Delivery Fee').waitFor({ state: 'hidden' })
}

/**
 * One bottle is added on the page and one in the cart, so "Cart (2)" shows that the page has heard
 * of the change in the frame. "Proceed to Checkout" then asks a guest to sign in.
 */
async function fillCartAndSignIn(page: Page, { site }: StandInServers) {
  await page.goto(`${site.origin}/checkout.html`)
  const addButtons = page.getByRole('button', { name: /^One .* more$/ })
  await addButtons.first().click()
  await page.getByRole('button', { name: 'Cart (1)' }).click()
  const cart = page.frameLocator('#cart iframe')
  await cart.getByRole('button', { name: /^Increase/ }).click()
  await page.getByRole('button', { name: 'Cart (2)' }).waitFor()
  await cart.getByRole('button', { name: 'Proceed to Checkout' }).click()

  await signIn(page, JUNES_EMAIL, SHOPPER_JUNE.password)
  return cart
}

/**
 * The account data are parameters because one journey signs in a second shopper after June.
 */
async function signIn(page: Page, email: string, password: string) {
  await signInAt(page.frameLocator('#account iframe'), email, password)
}

journeyAlsoInFirefox(
  'a shopper adds bottles, signs in on the way to the checkout, and orders once',
  async ({ page, servers }) => {
    const june = addShopperJune(servers.backend)
    // June can't spend the store credit yet: it is ten cents below the store's minimum. This order earns
    // enough to reach the minimum.
    june.storeCredits.set(PROVIDENCE_ID, 4_90)
    const { cart, total, order } = await preparePickUpOrder(page, servers)
    // A refusal is a clear answer: nothing was ordered, so the same button may simply be pressed
    // again.
    servers.backend.faults.refuse('placeOrder', {
      result: 20,
      description: 'The card was declined.',
    })
    await order.click()
    await cart.getByText('The card was declined.').waitFor()
    servers.backend.faults.heal()

    // The total is read now because the "Thank you!" screen takes the place of the bill. The
    // merchant's page must report the same amount.
    const shownTotal = await total.textContent()
    await order.dblclick()
    await cart.getByText('Thank you!').waitFor()
    await page.getByText(`Sold for ${shownTotal}.`).waitFor()
    await page.getByRole('button', { name: 'Cart (0)' }).waitFor()
    // One order means that neither the refused attempt nor the second tap of the double click has
    // left another.
    expect(june.orders.get(PROVIDENCE_ID)).toHaveLength(1)

    await cart.getByRole('button', { name: 'Done' }).click()
    await cart.getByRole('button', { name: 'close' }).click()
    await page
      .getByRole('button', { name: /^One .* more$/ })
      .first()
      .click()
    await page.getByRole('button', { name: 'Cart (1)' }).click()
    await cart.getByRole('button', { name: 'Proceed to Checkout' }).click()
    // The credit is offered only from the minimum on: 4_90 and the ten cents or more from the
    // first order make at least 5_00.
    await cart.getByText('Use Store Credit').waitFor()
  },
)

journey(
  'an order can be placed only with the total of its last change, and needs no second tap then',
  async ({ page, servers }) => {
    const june = addShopperJune(servers.backend)
    june.storeCredits.set(PROVIDENCE_ID, 20_00)
    const { cart, total, order } = await preparePickUpOrder(page, servers)
    const before = await total.textContent()
    // The new total is held back, which keeps the checkout in the state between a change and its
    // bill for as long as the test needs.
    const bills = servers.backend.faults.holdAnswers('getTotal')
    await cart.getByText('Use Store Credit').click()
    // The old amount stays visible but is marked, and the order is locked, so nobody agrees to a
    // total that no longer applies.
    await cart.getByText(`${before}, not up to date`).waitFor()
    expect(await order.isDisabled()).toBe(true)
    bills.releaseAll()
    // `click` waits until the button is enabled. This single tap must be enough once the bill has
    // arrived.
    await order.click()
    await cart.getByText('Thank you!').waitFor()
    expect(june.orders.get(PROVIDENCE_ID)).toHaveLength(1)
  },
)

journey(
  'a card that was deleted elsewhere leaves the refused order, and another card pays it once',
  async ({ page, servers }) => {
    const june = addShopperJune(servers.backend)
    // June gets a second card, and the first one is removed only after the checkout has loaded. So
    // the page still offers a card that the backend no longer knows.
    june.cards.push(cardFromNonce('visa-1881-12-2041', new Date()))
    const { cart, order } = await preparePickUpOrder(page, servers)
    june.cards.shift()
    await order.click()
    await cart.getByText('We do not know this card.').waitFor()
    // After the refusal the deleted card is no longer chosen, and the checkout asks for a payment.
    // Keeping it would lead to the same refusal again.
    await cart.getByRole('button', { name: 'Payment Required' }).click()
    await cart.getByRole('button', { name: /1881/ }).click()
    await order.click()
    await cart.getByText('Thank you!').waitFor()
    expect(june.orders.get(PROVIDENCE_ID)).toHaveLength(1)
  },
)

journey(
  'after a lost answer the order is sent again only if the shopper confirms it',
  async ({ page, servers }) => {
    const june = addShopperJune(servers.backend)
    const { cart, order } = await preparePickUpOrder(page, servers)
    // A 503 differs from a refusal: the checkout can't tell whether the order was placed. Sending
    // it again without asking could make the shopper pay twice.
    servers.backend.faults.break('placeOrder', 503)
    await order.click()
    await cart.getByRole('alert').getByText('we do not know whether it has your order').waitFor()
    servers.backend.faults.heal()
    await cart.getByRole('button', { name: 'Order Again' }).click()
    await cart.getByRole('button', { name: 'Cancel' }).click()
    // "Cancel" must send nothing. The backend works again by now, so an order sent by mistake
    // would show up here.
    expect(june.orders.get(PROVIDENCE_ID)).toBeUndefined()
    await cart.getByRole('button', { name: 'Order Again' }).click()
    await cart.getByRole('button', { name: 'Yes' }).click()
    await cart.getByText('Thank you!').waitFor()
    expect(june.orders.get(PROVIDENCE_ID)).toHaveLength(1)
  },
)

journey(
  'an order that was placed during a reload is confirmed afterwards',
  async ({ page, servers }) => {
    const june = addShopperJune(servers.backend)
    const { cart, total, order } = await preparePickUpOrder(page, servers)
    await cart.getByRole('button', { name: 'Delivery' }).click()
    await cart.getByRole('button', { name: /^Pay .* delivery fee$/ }).click()
    await cart.getByRole('button', { name: 'Schedule' }).click()
    // The first time in the last section is taken, so that the chosen day can be recognized in the
    // confirmation.
    await cart.locator('.schedule section').last().getByRole('button').first().click()
    // The name must contain a slash and, after it, an M as in AM or PM. So this waits until the
    // row shows a chosen time.
    const row = await cart.getByRole('button', { name: /Schedule.*\/.*M/ }).textContent()
    // This takes the date out of the row's text, such as 3/9/41. Below, it is expected in the form
    // "Mar 9, 2041".
    const [day = ''] = /\d+\/\d+\/\d\d/.exec(row!) ?? []
    // The new time can change the total, which is loaded again.
    await expect.poll(() => total.textContent()).toMatch(/^\$[\d.]+$/)
    const shownTotal = await total.textContent()
    const heldOrder = servers.backend.faults.holdAnswers('placeOrder')
    await order.click()
    // The backend must have the request before the reload. Otherwise the reload could stop the
    // order on its way, and there would be nothing to confirm.
    await heldOrder.waitForRequests()
    await page.reload()
    await page.getByText(`Sold for ${shownTotal}.`).waitFor()
    await page.getByRole('button', { name: 'Cart (0)' }).click()
    await cart.getByText('Thank you!').waitFor()
    for (const text of [format(day, 'MMM d, y'), 'Delivery Fee', '12 Benefit Street'])
      await cart.getByText(text).waitFor()
    // The held answer is released only now, so the confirmation above can't have come from it: the
    // reloaded page found out about the order in another way.
    heldOrder.releaseAll()
    expect(june.orders.get(PROVIDENCE_ID)).toHaveLength(1)
  },
)

journey(
  'the cart and a pending order survive when the merchant’s page moves their frame',
  async ({ page, servers }) => {
    const june = addShopperJune(servers.backend)
    const { cart, order } = await preparePickUpOrder(page, servers)
    const move = () =>
      page.evaluate(() => {
        // `after` moves the existing panel. A browser loads an iframe anew when its element is
        // moved, so the cart's page loses all that it had in memory.
        document.querySelector('main')!.after(document.getElementById('cart-panel')!)
      })
    await move()
    // The reloaded frame begins at the cart again, but June is still signed in, and pick-up is
    // still chosen.
    await cart.getByRole('button', { name: 'Proceed to Checkout' }).click()
    await waitForPickUpBill(cart)
    const heldOrder = servers.backend.faults.holdAnswers('placeOrder')
    await order.click()
    await heldOrder.waitForRequests()
    // The frame that sent the order is gone before the answer comes. The new one must still
    // confirm it, and must not send it a second time.
    await move()
    heldOrder.releaseAll()
    await cart.getByText('Thank you!').waitFor()
    await page.getByRole('button', { name: 'Cart (0)' }).waitFor()
    expect(june.orders.get(PROVIDENCE_ID)).toHaveLength(1)
  },
)

journey(
  'an expired session is reported, and the next shopper sees no data of the previous one',
  async ({ page, servers, context }) => {
    addShopperJune(servers.backend)
    const { name, email, phone_number: phone, password } = SHOPPER_ADA
    // Ada is a second customer with a cart of her own, so anything of June's that shows after the
    // change of shoppers was left behind in the browser.
    servers.backend.database.customers.push(new Customer({ name, email, phone, password }))
    const { cart, order } = await preparePickUpOrder(page, servers)
    const gift = cart.getByText("It's a gift")
    await gift.click()
    await cart.getByPlaceholder('Recipients Name').fill('Rose')
    await cart.getByPlaceholder('Phone Number (required)').fill('4015550199')
    await cart.getByRole('button', { name: 'Set' }).click()
    await cart.getByText('Rose').waitFor()

    // Without cookies the session is over, but the open page doesn't know it until the order is
    // refused.
    await context.clearCookies()
    await order.click()
    await cart.locator('.pm-popup').getByText('Please sign in first.').waitFor()
    await cart.getByRole('button', { name: 'ok' }).click()
    await cart.getByRole('button', { name: 'Proceed to Checkout' }).click()
    await signIn(page, email, password)
    await cart.getByText('The Cart Is Empty').waitFor()
    await page
      .getByRole('button', { name: /^One .* more$/ })
      .first()
      .click()
    await cart.getByRole('button', { name: 'Proceed to Checkout' }).click()
    // The gift option shows that Ada's checkout has loaded. Before that, the count of 0 below
    // would prove nothing.
    await gift.waitFor()
    expect(await cart.getByText('Rose').count()).toBe(0)
  },
)

journey(
  'a shopper orders by keyboard alone, for a chosen pick-up time',
  async ({ page, servers }) => {
    const june = addShopperJune(servers.backend)
    const { keyboard } = page
    const pressByKeyboard = async (name: string) => {
      await tabTo(page, name)
      await keyboard.press('Enter')
    }
    await page.goto(`${servers.site.origin}/checkout.html`)
    await page
      .getByRole('button', { name: /^One .* more$/ })
      .first()
      .waitFor()
    await pressByKeyboard('One Bodegas')
    await pressByKeyboard('Cart (1)')
    await pressByKeyboard('Proceed to Checkout')
    await page.frameLocator('#account iframe').getByText('Continue with Email').waitFor()
    await pressByKeyboard('Continue with Email')
    // The fields are filled in this order. Each must get the focus by itself before the typing
    // starts, as the keys go to whatever has it.
    const answers = { 'Email *': JUNES_EMAIL, 'Password *': SHOPPER_JUNE.password }
    for (const [field, text] of Object.entries(answers)) {
      await expect.poll(() => getFocusedName(page)).toBe(field)
      await keyboard.type(text)
      await keyboard.press('Enter')
    }

    const cart = page.frameLocator('#cart iframe')
    // When the sign-in closes, the focus must move into the checkout, or a keyboard user would
    // have to look for it.
    await expect.poll(() => getFocusedName(page)).toBe('Payment')
    await pressByKeyboard('Change to pick up')
    await pressByKeyboard('Pickup Date')
    await keyboard.press('Shift+Tab')
    await pressByKeyboard('Or Choose a Future Date')
    // The first ten characters are the date, to which the time is added as a date-and-time field
    // expects it. A start at 18:37 is shown as an hour, 6:37 PM - 7:37 PM.
    const day = formatLocalTime(addDays(new Date(), 20)).slice(0, 10)
    await cart.getByRole('textbox', { name: 'Date and time' }).fill(`${day}T18:37`)
    await keyboard.press('Enter')
    await expect.poll(() => getFocusedName(page)).toContain('6:37 PM - 7:37 PM')

    await waitForPickUpBill(cart)
    servers.backend.faults.refuse('placeOrder', {
      result: 20,
      description: 'The card was declined.',
    })
    await pressByKeyboard('Place Order')
    const refusal = cart.getByRole('alert').getByText('The card was declined.')
    // The position is measured from the top of the window, so a message that is scrolled out above
    // has a negative one. An element without a box gives `undefined`, and the poll goes on.
    await expect.poll(async () => (await refusal.boundingBox())?.y).toBeGreaterThan(0)
    servers.backend.faults.heal()
    // The focus has stayed on "Place Order", so Enter alone tries again.
    await keyboard.press('Enter')
    // This pop-up opens over the "Thank you!" screen, which gets the focus back when the pop-up closes.
    await cart.getByText('Congratulations!').waitFor()
    expect(june.orders.get(PROVIDENCE_ID)).toHaveLength(1)
    await keyboard.press('Escape')
    await expect.poll(() => getFocusedName(page)).toBe('Thank you!')
    await keyboard.press('Escape')
    // Once the cart closes, the focus returns to the button that opened it, whose count is now 0.
    await expect.poll(() => getFocusedName(page)).toBe('Cart (0)')
  },
)

journey(
  'a checkout whose script failed to load can be retried, even after a new build',
  async ({ page, servers }) => {
    addShopperJune(servers.backend)
    const cart = page.frameLocator('#cart iframe')
    const tryAgain = cart.getByRole('button', { name: 'Try again' })
    // A retry fails only after the first error has gone. So the error that then shows is a second one.
    await page.route('**/cart-order-screens.js', async route => {
      // On the first load there is no error yet, so this wait ends at once and the script fails
      // right away.
      await tryAgain.waitFor({ state: 'detached' })
      await route.abort()
    })
    await fillCartAndSignIn(page, servers)
    await tryAgain.waitFor()
    // The wait is set up before the click, so that a quick failure can't be missed.
    const failedRetry = page.waitForEvent('requestfailed', request =>
      request.url().endsWith('cart-order-screens.js'),
    )
    await tryAgain.click()
    await failedRetry
    await tryAgain.waitFor()

    // The server now has a newer build, without the scripts of the open page.
    await page.route('**/widget_mobile/', async route => {
      if (route.request().resourceType() === 'fetch')
        return route.fulfill({ body: 'builds/newer/' })
      // The newer build has the script that failed to load until now.
      await page.unroute('**/cart-order-screens.js')
      await route.continue()
    })
    await tryAgain.click()
    // The retry has loaded the frame anew, so the checkout starts from the cart, but without
    // another sign-in.
    await cart.getByRole('button', { name: 'Proceed to Checkout' }).click()
    await cart.getByRole('button', { name: 'Change to pick up' }).waitFor()
  },
)
