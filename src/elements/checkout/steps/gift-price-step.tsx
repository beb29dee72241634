/*
 * Asks for the value of a gift card in a number field between the least and the most allowed. Each
 * keystroke goes into the `gift_price` answer as text, valid or not, and the next render checks it
 * against the range.
 */
import { formatMoney, shortMoney } from '../../../tools/money'
import type { StepProps } from '../checkout-steps'
import { isValidGiftCardValue } from '../gift-price'

const QUESTION = 'Please Select The Gift Card Price'

export function GiftPriceStep({ checkoutState }: StepProps) {
  const { gift_price = '' } = checkoutState.allAnswers
  // Without a price range both ends are 0.
  const [least = 0, most = 0] = checkoutState.options.priceRange ?? []
  // An empty field is not marked as invalid, so shoppers see no error before they have typed
  // anything.
  const isInvalid = gift_price !== '' && !isValidGiftCardValue(gift_price, least, most)
  return (
    <>
      <p>{QUESTION}</p>
      <div class="price-range" translate={false}>
        <span>{formatMoney(least)}</span>
        <input
          class="pm-input"
          type="number"
          inputmode="numeric"
          enterkeyhint="done"
          placeholder={shortMoney(least)}
          min={least}
          max={most}
          step={1}
          aria-label={QUESTION}
          aria-invalid={isInvalid}
          value={gift_price}
          onInput={event => checkoutState.setAnswers({ gift_price: event.currentTarget.value })}
        />
        <span>{formatMoney(most)}</span>
      </div>
    </>
  )
}
