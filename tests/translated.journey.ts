import { format } from 'date-fns'
import { expect } from 'vitest'
import { cardFromNonce } from '../stand-ins/backend/answers/profile'
import { addShopperJune } from '../stand-ins/known-shopper'
import { translatePage } from '../stand-ins/translator'
import { journey } from './journey'
import { signInAt } from './sign-in'

journey(
  'on a page that the browser translates, the order has the address, card and time that show',
  async ({ context, page, servers }) => {
    const june = addShopperJune(servers.backend)
    june.cards.push(cardFromNonce('mastercard-4444-11-2040', new Date()))
    // The spread comes first, so that the fields after it win and the rest stays as in the first
    // address.
    june.addresses.push({
      ...june.addresses[0]!,
      id: 'work',
      title: 'Work',
      street_address: '80 Washington Street',
      full_address: '80 Washington Street, Providence, RI 02903',
      default: false,
    })
    // Init scripts run as a document loads, in frames too, so this has to come before `goto`.
    await context.addInitScript(translatePage, { delayMs: 50 })
    await page.goto(`${servers.site.origin}/checkout.html`)
    await page
      .getByRole('button', { name: /^One .* more$/ })
      .first()
      .click()
    await page.getByRole('button', { name: 'Cart (1)' }).click()
    const cart = page.frameLocator('#cart iframe')
    await cart.getByRole('button', { name: 'Proceed to Checkout' }).click()
    const account = page.frameLocator('#account iframe')
    await signInAt(account)

    await cart.getByRole('button', { name: /^Pay .* delivery fee$/ }).click()
    await cart.getByRole('button', { name: /^Deliver to/ }).click()
    await cart.getByRole('button', { name: /^Select Work/ }).click()
    await cart.getByRole('button', { name: /^Payment/ }).click()
    await cart.getByRole('button', { name: /^Select Mastercard/ }).click()
    await cart.getByRole('button', { name: 'Schedule' }).click()
    await cart.locator('.schedule section').last().getByRole('button').first().click()

    const answer = (text: RegExp) => cart.getByRole('button', { name: text })
    await answer(/^Deliver to .* 80 Washington Street/).waitFor()
    await answer(/^Payment .* Mastercard .*4444/).waitFor()
    const time = await answer(/^Schedule \d/).textContent()
    const total = await cart.locator('.payment-total .pm-figure').textContent()
    await cart.getByRole('button', { name: 'Place Order' }).click()
    // The total was read before ordering. Once this text shows, the request looked up below has
    // been made.
    await page.getByText(`Sold for ${total}.`).waitFor()
    const order = servers.backend.requests.find(({ operation }) => operation === 'placeOrder')!
    expect(order.parameters).toMatchObject({
      customer: {
        address: { street_address: '80 Washington Street' },
        payment_method: { payment_method_token: june.cards[1]!.payment_method_token },
      },
    })
    const { delivery_window } = order.parameters.order as { delivery_window: { start: string } }
    // The button shows the date in this short form: a start on 5 March 2040 has to appear as
    // 3/5/40.
    expect(time).toContain(format(delivery_window.start, 'M/d/yy'))
  },
)
