/*
 * Lists gift cards and turns gift codes into store credit. A code works once: redeeming it removes
 * it from the database and adds its worth to the shopper's balance at the named store.
 */
import { API_ERROR } from '../../../src/client/api-result'
import type { Handlers } from '../call'
import { priceText } from '../money'
import { Refusal } from '../refusal'

export const giftCardHandlers: Pick<Handlers['merchants'], 'getGiftCards' | 'redeemGiftCard'> = {
  getGiftCards: call => {
    call.database.getStore(call.requiredText('merchant_id'))
    return { gift_cards: call.database.giftCards }
  },
  redeemGiftCard: call => {
    const { storeCredits } = call.customer
    const store = call.database.getStore(call.requiredText('merchant_id'))
    // Spaces around the code and its case do not matter: " ab12 " is looked up as "AB12".
    const code = call.requiredText('gift_code').trim().toUpperCase()
    const worth = call.database.giftCodes.get(code)
    if (!worth) throw new Refusal(API_ERROR.invalidParameter, 'This gift code is not valid.')
    // Once the code is gone, a second try finds no worth and is refused above.
    call.database.giftCodes.delete(code)
    storeCredits.set(store.id, (storeCredits.get(store.id) ?? 0) + worth)
    return `${priceText(worth)} were added to your store credit.`
  },
}
