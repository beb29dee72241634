/*
 * Asks for a gift card's value with a text field inside a stepper, and shows the card's limits as
 * a note that turns into an error. The amount itself belongs to the parent: typing and stepping
 * both report a string through onAmount, and the new value comes back as a prop. The component
 * keeps just whether an error may show yet.
 */
import { Component } from 'preact'
import { generateUniqueId } from '../bridge/unique-id'
import type { GiftCardRecord } from '../client/records/gift-card'
import { Stepper } from '../pieces/stepper'
import { priceLimitsText } from './gift-card-texts'
import { focusNextFieldOnEnter } from './recipient-field'

interface GiftAmountProps {
  card: GiftCardRecord
  /** The card's value in dollars, as the shopper has typed it. */
  amount: string
  onAmount(amount: string): void
}

const QUESTION = 'How much do you want to give'

/** Field for the value of a gift card, if the shopper may choose it. */
export class GiftAmount extends Component<GiftAmountProps> {
  private readonly limitsId = `pm-limits-${generateUniqueId()}`
  /** False while the shopper types for the first time. No error shows then: "7" may be the start of "75". */
  private wasTouched = false

  /**
   * Runs when the field loses focus, when the browser finds it invalid on submit, and on a step.
   * It is never set back, so later typing is judged at each render.
   */
  private readonly markTouched = () => {
    this.wasTouched = true
  }

  render({ card, amount, onAmount }: GiftAmountProps) {
    const { min_price = 0, max_price = 0 } = card
    const isWrong = this.wasTouched && !isBetween(amount, min_price, max_price)
    return (
      <fieldset class={`gift-amount ${isWrong ? 'is-wrong' : ''}`}>
        <legend>
          <b>{QUESTION}</b>
        </legend>
        <p id={this.limitsId} class={isWrong ? 'validation-errors' : 'pm-note'}>
          You can choose between <span translate={false}>{priceLimitsText(card)}</span>
        </p>
        <Stepper
          labels={['Less', 'More']}
          value={Number(amount) || min_price}
          min={0}
          onStep={value => {
            // A step gives a finished number, unlike a half-typed one, so its error may show at
            // once.
            this.markTouched()
            onAmount(String(value))
          }}
        >
          <label>
            $
            <input
              type="number"
              inputmode="decimal"
              enterkeyhint="next"
              required
              min={min_price}
              max={max_price}
              step="any"
              aria-label={QUESTION}
              aria-describedby={this.limitsId}
              aria-invalid={isWrong}
              style={{ width: `${Math.max(1, amount.length)}ch` }}
              value={amount}
              onInput={event => onAmount(event.currentTarget.value)}
              onKeyDown={focusNextFieldOnEnter}
              onBlur={this.markTouched}
              onInvalid={this.markTouched}
            />
          </label>
        </Stepper>
      </fieldset>
    )
  }
}

/**
 * The empty string needs its own check because Number('') is 0, which would pass if the least
 * value is 0. With limits of 25 and 500, "7" fails and both "25" and "500" pass.
 */
function isBetween(amount: string, least: number, most: number) {
  return amount !== '' && Number(amount) >= least && Number(amount) <= most
}
