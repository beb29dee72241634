/*
 * Follows one shopper through the gift card page in its frame: she redeems a code, buys a card for
 * a friend, mostly by keyboard, and signs out. The steps in the page change her record in the
 * backend, from which the test reads her store credit and the bought gift. The order matters: the
 * sign-in for redeeming also serves the purchase, and the texts typed after it are what the
 * sign-out has to clear.
 */
import { expect } from 'vitest'
import { PROVIDENCE_ID } from '../stand-ins/backend/shop/stores'
import { addShopperJune, JUNES_EMAIL } from '../stand-ins/known-shopper'
import { SHOPPER_JUNE } from '../stand-ins/shoppers'
import { tabTo } from './by-keyboard'
import { journey } from './journey'

journey(
  'a shopper redeems a gift card, and buys one for a friend with a chosen amount',
  async ({ page, servers }) => {
    const june = addShopperJune(servers.backend)
    await page.goto(`${servers.site.origin}/shop/gift-cards.html`)
    const shop = page.frameLocator('#pellmora-gift-cards-iframe')
    const toast = shop.locator('.toast')
    const code = shop.getByPlaceholder('Gift card code')
    await shop.getByRole('tab', { name: 'Redeem' }).click()
    await code.fill('CHEERS25')
    await shop.getByRole('button', { name: 'Redeem!' }).click()
    // Needed twice: when the shopper redeems the code, and again after the sign-out.
    const signIn = async () => {
      await shop.getByText('Continue with Email').click()
      await shop.getByPlaceholder('Email *').fill(JUNES_EMAIL)
      await shop.getByText('Next').click()
      await shop.getByPlaceholder('Password *').fill(SHOPPER_JUNE.password)
      await page.keyboard.press('Enter')
    }
    await signIn()
    await toast.getByText('$25.00 were added to your store credit.').waitFor()
    // Amounts are in cents, so 25_00 is $25.00. The field for the code has to be empty again after
    // the success.
    expect([june.storeCredits.get(PROVIDENCE_ID), await code.inputValue()]).toEqual([25_00, ''])

    await shop.getByRole('tab', { name: 'Buy' }).click()
    // A key press on the button also gives it the focus, from which the next steps go on by
    // keyboard.
    await shop.getByRole('button', { name: 'Buy', exact: true }).first().press('Enter')
    await tabTo(page, 'How much do you want to give')
    await page.keyboard.press('Backspace')
    await page.keyboard.press('Backspace')
    await tabTo(page, 'Done')
    await page.keyboard.press('Enter')
    await toast.getByText('You can leave the box empty').waitFor()
    // After the error the focus is in the field for the amount.
    await page.keyboard.type('75')
    // Enter leads on to the next field, so the name and the e-mail address are typed without a Tab
    // between them.
    await page.keyboard.press('Enter')
    await page.keyboard.type('Ines Calloway')
    await page.keyboard.press('Enter')
    await page.keyboard.type('ines@example.com')
    await tabTo(page, 'Done')
    await page.keyboard.press('Enter')
    await shop.getByText('$75.00 Online Gift Card').waitFor()
    await shop.getByRole('button', { name: 'Confirm Purchase' }).click()
    await shop.getByText('You are all set').waitFor()
    const { gift } = june.ticketAndGiftCardOrders[0]!
    expect(gift).toMatchObject({
      recipientName: 'Ines Calloway',
      email: 'ines@example.com',
      worth: 75_00,
    })
    await page.keyboard.press('Enter')

    // After a sign-out, the typed texts are gone and the form for buying a gift card is closed.
    await shop.getByRole('tab', { name: 'Redeem' }).click()
    // The code is typed but not redeemed, to leave a text that the sign-out has to remove.
    await code.fill(gift!.code)
    await shop.getByRole('tab', { name: 'Buy' }).click()
    await shop.getByRole('button', { name: 'Buy $50.00' }).click()
    const recipient = shop.getByPlaceholder('Recipients Name')
    await recipient.fill('Ben')
    const note = shop.getByPlaceholder('Hope you enjoy')
    await note.fill('Cheers')
    // In the note, Enter begins a new line and doesn't lead on as in the other fields.
    await note.press('Enter')
    expect(await note.inputValue()).toBe('Cheers\n')
    // Going back closes the form but keeps its texts, so Ben is there when it opens again. Only
    // the sign-out may clear them.
    await page.goBack()
    await recipient.waitFor({ state: 'detached' })
    await shop.getByRole('button', { name: 'Buy $50.00' }).click()
    expect(await recipient.inputValue()).toBe('Ben')
    await page.getByRole('button', { name: 'Profile' }).click()
    const account = page.frameLocator('#pellmora-customer-profile-iframe')
    await account.getByText('Logout').click()
    await shop.getByText('Gift Card Details').waitFor({ state: 'detached' })
    await page.keyboard.press('Escape')
    await shop.getByRole('tab', { name: 'Redeem' }).click()
    expect(await code.inputValue()).toBe('')
    await shop.getByRole('tab', { name: 'Buy' }).click()
    await shop.getByRole('button', { name: 'Buy $50.00' }).click()
    // The same shopper signs in again, and even then the name must not come back.
    await signIn()
    expect(await recipient.inputValue()).toBe('')
  },
)
