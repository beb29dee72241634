/*
 * Lets a new shopper leave private traces all over the app, signs out, and checks that none of
 * them remain. On the way it covers sign-up, chat, a ticket purchase with a new card, and gift
 * cards. Each stage leaves text that the final check looks for, so a stage can't be removed
 * without adjusting the list at the end. Purchases and credit are also checked in the backend's
 * database.
 */
import type { Locator } from 'playwright-core'
import { expect } from 'vitest'
import { PROVIDENCE_ID } from '../stand-ins/backend/shop/stores'
import { JUNES_EMAIL } from '../stand-ins/known-shopper'
import { SHOPPER_JUNE } from '../stand-ins/shoppers'
import { phoneJourney } from './journey'

phoneJourney(
  'the phone app shows no data of a shopper who has signed out',
  async ({ page, servers }) => {
    // Several screens can contain a button of the same name, and `first()` avoids the error that
    // Playwright raises for more than one match.
    const button = (name: string | RegExp) =>
      page.getByRole('button', { name, exact: true }).first()
    const openFromMenu = async (entry: string) => {
      await button('Menu').tap()
      await page
        .getByRole('navigation', { name: 'Menu' })
        .getByRole('button', { name: entry })
        .tap()
    }
    await page.goto(`${servers.widgets.origin}/store_mobile/`)
    await button('Yes').tap()
    const message = page.getByRole('alertdialog')
    await message.getByRole('button', { name: 'Close' }).tap()
    await message.waitFor({ state: 'detached' })

    // The chat requires a sign-in, and opens after it.
    await button('Chat').tap()
    await button('Log In / Sign Up').tap()
    // Waits for a text that contains the address itself, so a message about the address entered
    // before doesn't count.
    const enterEmail = async (email: string) => {
      await button('Continue with Email').tap()
      await page.getByPlaceholder('Email *').fill(email)
      await button('Next').tap()
      await page.getByText(`an account for ${email}`).waitFor()
    }
    // For an unknown address, the app shows the sign-up. "Back" then leads to the sign-in, and not out of it.
    await enterEmail('jnue@example.com')
    await button('Back').tap()
    // June isn't added to the backend in this test, so her address is unknown as well and the app
    // offers the sign-up.
    await enterEmail(JUNES_EMAIL)
    await page.getByPlaceholder('Full Name *').fill(SHOPPER_JUNE.name)
    await page.getByPlaceholder('Password *', { exact: true }).fill(SHOPPER_JUNE.password)
    await page.getByPlaceholder('Password Confirmation *').fill(SHOPPER_JUNE.password)
    await button('Sign Up').tap()
    const field = page.getByPlaceholder('Type something')
    await field.fill('Do you ship ice?')
    await field.press('Enter')
    const question = page.getByRole('log').getByText('Do you ship ice?')
    await question.waitFor()
    // The sign-up has just created this customer, so it is the last one in the list. Read before
    // the sign-up, this would give somebody else or nothing.
    const june = servers.backend.database.customers.at(-1)!

    await openFromMenu('Events')
    await button('Loire by the glass').tap()
    await button('Get Tickets ($35.00)').tap()
    await button('Add Payment Method').tap()
    await page.getByPlaceholder('Card Number *').fill('4242424242424242')
    await page.getByPlaceholder('Exp. Date MM/YY').fill('12/41')
    await page.getByPlaceholder('CVV').fill('123')
    await page.getByPlaceholder('Zip Code').fill('02903')
    await button('Save Credit Card').tap()
    await button('Confirm Purchase').tap()
    await button('OK').tap()
    await button('View Your Tickets').tap()
    await page.getByText('1 x Loire by the glass').waitFor()
    await page.keyboard.press('Escape')
    await button('Back').tap()
    await page.getByText('11 Tickets Available').waitFor()

    await openFromMenu('Gift Cards')
    await button('Buy $50.00').tap()
    await page.getByPlaceholder('Recipients Name').fill('Ines Calloway')
    // Enter closes the phone's keyboard.
    const note = page.getByPlaceholder('Hope you enjoy')
    await note.fill('Cheers')
    // Enter must not add a line break to the note, which is why the value is compared right after
    // it.
    await note.press('Enter')
    expect(await note.inputValue()).toBe('Cheers')
    await button('Done').tap()
    await button('Confirm Purchase').tap()
    await button('OK').tap()
    // Amounts are in cents: 50_00 is the $50.00 of the button. `toMatchObject` ignores the gift's
    // other properties.
    expect(june.ticketAndGiftCardOrders[0]!.gift).toMatchObject({
      recipientName: 'Ines Calloway',
      worth: 50_00,
    })
    await page.getByRole('tab', { name: 'Redeem' }).tap()
    const code = page.getByPlaceholder('Gift card code')
    await code.fill('CHEERS25')
    await button('Redeem!').tap()
    // The message about the new credit must not cover the button "Redeem!".
    const answer = page.locator('.toast', { hasText: 'were added to your store credit' })
    await answer.waitFor()
    // Gives the upper edge of an element. Values grow downwards, so the larger one belongs to the
    // element that starts lower on the screen.
    const top = async (of: Locator) => (await of.boundingBox())?.y
    expect(await top(answer)).toBeGreaterThan((await top(button('Redeem!')))!)
    await expect.poll(() => june.storeCredits.get(PROVIDENCE_ID)).toBe(25_00)
    // The app empties the field after a successful redemption. Without this wait, it could also
    // erase the code that is typed next.
    await expect.poll(() => code.inputValue()).toBe('')
    // This code is never redeemed. It stays in the field as a trace that the sign-out has to
    // remove.
    await code.fill('KEPT-FOR-BEN')

    await openFromMenu('Order History')
    await page.getByText("You didn't purchase anything yet").waitFor()
    await openFromMenu('Profile')
    await page.getByText(JUNES_EMAIL).first().waitFor()
    await button('Logout').tap()
    await button('Chat').waitFor()
    const remainingData = () =>
      page.evaluate(() => {
        // `textContent` doesn't include what was typed into fields, so their values are collected
        // separately.
        const typed = [...document.querySelectorAll('input')].map(({ value }) => value)
        return JSON.stringify([
          document.querySelector('main')?.textContent,
          typed,
          { ...localStorage },
        ])
      })
    // The texts come from the gift card field, the chat, the ticket purchase and the account. Each
    // is polled, because the app may still be clearing its data when the "Chat" button appears.
    for (const privateText of [
      'KEPT-FOR-BEN',
      'ship ice',
      'View Your Tickets',
      SHOPPER_JUNE.name,
      JUNES_EMAIL,
    ])
      await expect.poll(remainingData).not.toContain(privateText)
    await button('Chat').tap()
    // The chat asks for a sign-in again, so the old conversation can't be opened either.
    await button('Log In / Sign Up').waitFor()
  },
)
