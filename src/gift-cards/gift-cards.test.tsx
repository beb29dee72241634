// @vitest-environment jsdom
import '../../stand-ins/post-message'
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import type { Backend } from '../../stand-ins/backend/backend'
import { PROVIDENCE_ID } from '../../stand-ins/backend/shop/stores'
import { SHOPPER_ADA } from '../../stand-ins/shoppers'
import { startTestBackend } from '../../stand-ins/start-test-backend'
import { call, register } from '../bridge/remote-function'
import type { GiftCardRecord } from '../client/records/gift-card'
import { Customer } from '../models/customer'
import { mount } from '../view/redraw'
import { giftCardOrderItem } from './gift-card-order-item'
import { GiftCardsWidgetController } from './gift-cards-widget-controller'
import { GiftCode } from './gift-code'

let backend: Backend
beforeEach(async () => {
  backend = await startTestBackend()
})
afterEach(() => backend.close())

/**
 * Compares the button's whole text, so "Buy" doesn't find "Buy $50.00". If there is no such
 * button, the click on the result throws and the test fails.
 */
const button = (text: string) =>
  [...document.querySelectorAll('button')].find(({ textContent }) => textContent === text)!
/**
 * Tries again until the text is there, because answers and redraws come later than the action that
 * causes them.
 */
const shows = (text: string) => vi.waitFor(() => expect(document.body.textContent).toContain(text))

test('after a failed load, shoppers can still buy a gift card on the merchant’s own page', async () => {
  backend.faults.break('merchants.getGiftCards', 500)
  const page = new GiftCardsWidgetController('GiftCards')
  page.start()
  const unmount = mount(() => page.view(), document.body)
  // The merchant's page has not chosen a store yet.
  expect(await page.router.start()).toBe(false)
  await page.router.go('widget', { merchant_id: PROVIDENCE_ID })
  await shows('didn’t load')
  // The backend has to work again before the tap, or the retry would fail like the first load.
  backend.faults.heal()
  button('Try again').click()
  await shows('$25.00 - $500.00 Online Gift Card')

  const sent = vi.fn()
  // The test plays the merchant's page here: it takes the call that the controller makes for a
  // purchase.
  register('GiftCards_goToCheckout', async order => sent(order))
  await call('GiftCards_canUseExternalCheckout', true, true)
  button('Buy $50.00').click()
  // This card has a fixed price, and the merchant's page must get its whole record, not only an
  // id.
  const giftCard = backend.database.giftCards[0]
  await vi.waitFor(() => expect(sent).toHaveBeenCalledWith({ merchantId: PROVIDENCE_ID, giftCard }))

  // Emptying the list shows whether the "Buy" tab loads anew: with the earlier answer, the cards
  // would still be there.
  backend.database.giftCards.length = 0
  button('Redeem').click()
  await shows('Have a gift card?')
  button('Buy').click()
  await shows('We are out of gift cards')
  unmount()
})

test('the code stays in its field until the gift card is surely redeemed', async () => {
  // The shopper is signed in beforehand, so redeem goes straight on to the request.
  await Customer.createUser(SHOPPER_ADA, PROVIDENCE_ID)
  const redeemed = vi.fn()
  const code = new GiftCode(PROVIDENCE_ID, redeemed)
  code.text = 'CHEERS20'
  await code.redeem()
  await shows('This gift code is not valid.')
  // A refusal proves that the credit is unchanged: the shopper can correct the code, and
  // onCreditChange isn't called.
  expect([code.text, redeemed.mock.calls.length]).toEqual(['CHEERS20', 0])

  code.text = 'CHEERS25'
  // Here the answer is lost, so the card may have been redeemed. The code stays, but
  // onCreditChange is called in case there is new credit.
  backend.faults.break('merchants.redeemGiftCard', 'dropped')
  await code.redeem()
  await shows('look at your store credit')
  expect([code.text, redeemed.mock.calls.length]).toEqual(['CHEERS25', 1])

  backend.faults.heal()
  code.text = 'CHEERS50'
  // Two calls at once must act as one: the count goes from 1 to 2, not to 3, and the success
  // clears the field.
  await Promise.all([code.redeem(), code.redeem()])
  await shows('$50.00 were added')
  expect([code.text, redeemed.mock.calls.length]).toEqual(['', 2])
})

// The rows cover a card worth more than it costs, one worth its price, and one whose value the
// shopper chooses. Only the last sends a price with the order.
test.each<[GiftCardRecord, string, string, number | undefined]>([
  [{ id: 'a', price: 100, credit: 110 }, '', '$110.00', undefined],
  [{ id: 'a', price: 25 }, '', '$25.00', undefined],
  [{ id: 'a', min_price: 10, max_price: 2000 }, '1250.5', '$1,250.50', 1250.5],
])(
  'an order for the gift card %j says what the card is worth',
  (card, amount, worth, item_price) => {
    // The fields left empty here must reach the order as null, not as empty strings.
    const item = giftCardOrderItem(card, { amount, to: 'Ines', email: '', notes: '' })
    expect(item).toMatchObject({
      item_description: `${worth} Online Gift Card`,
      item_metadata: { to: 'Ines', email: null, notes: null },
    })
    expect(item.item_price).toBe(item_price)
  },
)
