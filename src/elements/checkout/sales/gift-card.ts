/*
 * Lets the checkout sell gift cards with a fixed price or with a price that the shopper chooses
 * from a range. `findItem` looks the card up in the merchant's list, and `giftCardForSale` builds
 * the item around it. The same function that turns answers into an order also supplies the first
 * items for the purchase API.
 */
import { tracker } from '../../../bridge/analytics/analytics-dispatcher'
import { dataOrThrow } from '../../../client/data-or-throw'
import type { GiftInfo } from '../../../client/records/club'
import type { GiftCardRecord } from '../../../client/records/gift-card'
import { moneyRange, shortMoney } from '../../../tools/money'
import { sameId } from '../../../tools/same-id'
import type { CheckoutAnswers } from '../checkout-answers'
import { giftInfoToSend } from '../gift'
import { isValidGiftCardValue } from '../gift-price'
import { backend, createPurchaseApi } from './backend'
import type { CheckoutVariant, ItemForSale } from './item-for-sale'

export const giftCardCheckout: CheckoutVariant = {
  notFoundText: 'Gift card does not exist',
  notFoundAnalyticsText: 'No gift card with that id',
  getStepQuestions: (_, { priceRange }) => ({
    gift_data: 'Are you purchasing a gift to someone?',
    ...(priceRange && { gift_card_price: 'Select Gift Price' }),
    credit_card: 'Choose payment method',
  }),
  async findItem(merchantId, id) {
    const answer = await dataOrThrow(backend.giftCardsAndEvents.getGiftCards(merchantId))
    const card = answer?.gift_cards?.find(card => sameId(card.id, id))
    return card && giftCardForSale(merchantId, card)
  },
}

function giftCardForSale(merchantId: string, card: GiftCardRecord): ItemForSale {
  const { id, type, price, min_price = 0, max_price = 0 } = card
  // Undefined for cards of other types, which removes the price question and leaves `item_price`
  // out of the order.
  const prices = type === 'price_range' ? ([min_price, max_price] as const) : undefined
  // This also has to work with no answers at all, as in the call with an empty object below. If
  // the typed value isn't valid, the lowest price is ordered: with a range of 25 to 200, that is
  // 25.
  const selection = ({ gift_price = '', gift_data, customerData }: CheckoutAnswers) => {
    const gift = giftInfoToSend(gift_data)
    // If the card isn't a gift, it goes to the buyer, with the name and email from `customerData`.
    const { name: to, email, note }: GiftInfo = gift?.is_a_gift ? gift : { ...customerData }
    return [
      {
        item_type: 'gift_card' as const,
        item_id: id,
        item_quantity: 1,
        item_metadata: { to, email, note },
        ...(prices && {
          item_price: isValidGiftCardValue(gift_price, ...prices) ? Number(gift_price) : min_price,
        }),
      },
    ]
  }
  return {
    summary: { icon: 'gift', title: 'Gift Card', note: giftCardTitle(card) },
    options: { priceRange: prices },
    // No answers are corrected or filled in here, because `selection` checks the price itself.
    getValidAnswers: () => ({}),
    purchaseApi: createPurchaseApi(merchantId, selection({})),
    toSelection: selection,
    trackBeginCheckout: () => tracker().beginGiftCardCheckout({ id, price }),
    trackPurchase: () => tracker().giftCardPurchase({ id }),
  }
}

function giftCardTitle({ type, price, min_price, max_price }: GiftCardRecord): string {
  const values = {
    fixed_price: shortMoney(price),
    price_range: moneyRange(min_price, max_price, shortMoney),
  }
  // A card whose type is missing or not listed above has no value to show, so its title is just
  // "Online Gift Card".
  return [type && values[type], 'Online Gift Card'].filter(Boolean).join(' ')
}
