import type { AddressRecord } from '../../client/records/address'
import type { PaymentMethod } from '../../models/payment-method'
import { normalizePhone, phoneDigits } from '../../pieces/field-rules'
import { shortMoney } from '../../tools/money'
import type { CheckoutAnswers } from './checkout-answers'
import { isGiftComplete } from './gift'
import { isValidGiftCardValue } from './gift-price'
import type { ItemOptions, StepKey } from './sales/item-for-sale'

/** How the checkout shows and checks the answer to one question. */
interface AnswerRules {
  /** The answer in a few words. If there is one, the checkout shows it in place of the question. */
  summary?(answers: CheckoutAnswers, options: ItemOptions): string | undefined
  /** Whether the shopper has to answer, or to correct the answer, before buying. */
  needsAnswer?(answers: CheckoutAnswers, options: ItemOptions): boolean
}

const OFFER_TYPE_TITLES = { pick_up: 'Pick up', delivery: 'Delivery', shipping: 'Shipping' }

export const ANSWER_RULES: Record<StepKey, AnswerRules> = {
  offerType: {
    summary: ({ offer_type }) => offer_type && OFFER_TYPE_TITLES[offer_type],
    needsAnswer: ({ offer_type }) => !offer_type,
  },
  // The store at which a member of a wine club gets the bottles.
  fulfiller: { summary: ({ fulfiller }) => fulfiller && `From: ${fulfiller.name}` },
  // The plan of a wine club, which the backend calls an add-on.
  addons: {
    summary: ({ addons }) =>
      addons && `Selected plan: ${addons.map(({ description }) => description).join()}`,
  },
  address: {
    summary: ({ address }) => address && `To ${addressTitle(address)}, ${address.full_address}`,
    needsAnswer: ({ address }) => !address?.id,
  },
  phone_number: {
    summary: ({ phone_number = '' }) =>
      phoneDigits(phone_number) && `Your phone number is ${normalizePhone(phone_number)}`,
    needsAnswer: ({ phone_number = '' }) => !phoneDigits(phone_number),
  },
  // How long a club membership lasts. Without an answer, it runs until it is canceled.
  limited_cycles: {},
  gift_data: {
    summary({ gift_data }) {
      if (!gift_data?.is_a_gift) return gift_data && "No, it's not a gift"
      return ["Yes, It's a gift", gift_data.name].filter(Boolean).join(' For ')
    },
    needsAnswer: ({ gift_data }) => gift_data !== undefined && !isGiftComplete(gift_data),
  },
  gift_card_price: {
    summary: (answers, options) =>
      isPriceValid(answers, options) ? `${shortMoney(answers.gift_price)} Gift Card` : undefined,
    needsAnswer: (answers, options) => !isPriceValid(answers, options),
  },
  // Any way to pay: a credit card, or for example a gift card.
  credit_card: {
    summary: ({ credit_card }) => credit_card && `Payment: ${paymentText(credit_card)}`,
    needsAnswer: ({ credit_card }) => !credit_card?.token,
  },
}

/** An address without a title shows as "Home". */
export function addressTitle({ title }: AddressRecord): string {
  return title || 'Home'
}

function isPriceValid({ gift_price = '' }: CheckoutAnswers, { priceRange }: ItemOptions): boolean {
  return priceRange !== undefined && isValidGiftCardValue(gift_price, ...priceRange)
}

function paymentText(method: PaymentMethod): string {
  return method.isCreditCard()
    ? `Credit Card ${method.formattedNumber(false)}`
    : nonCreditCardText(method)
}

export function nonCreditCardText(method: PaymentMethod): string {
  if (method.isPaymentCredit()) return `Use my Gift Card (${shortMoney(method.currentBalance)})`
  return method.formattedNumber()
}
