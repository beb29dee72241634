/*
 * Shows one text field whose state lives entirely in the `Coupon`: typing writes `typedCode`, and
 * Enter or the outer button applies it. Once there is an applied code, it takes precedence in the
 * read-only field, and the outer button removes it instead.
 */
import { createRef } from 'preact'
import type { Coupon } from './coupon'

/** The field for a promo code, with the button that applies or clears the code. */
export function PromoCode({ coupon }: { coupon: Coupon }) {
  const { appliedCode, typedCode } = coupon
  const input = createRef<HTMLInputElement>()
  const button = createRef<HTMLButtonElement>()
  return (
    <div class="promo-code">
      <div class="pm-field">
        <input
          ref={input}
          id="promoCode"
          class="pm-input"
          autocomplete="off"
          autocapitalize="characters"
          enterkeyhint="done"
          aria-label="Promo Code"
          placeholder="Add Code"
          readOnly={Boolean(appliedCode)}
          value={appliedCode || typedCode}
          onInput={event => {
            coupon.typedCode = event.currentTarget.value
          }}
          onKeyDown={event => {
            if (event.key !== 'Enter') return
            // Without this, the browser could submit a form around the field, or treat the same
            // Enter as a press of the button that gets the focus next.
            event.preventDefault()
            // Moves the focus to the button beside the field: this closes a phone's keyboard.
            button.current?.focus()
            // Reads the coupon itself, not the `typedCode` of the last render. With nothing typed,
            // Enter only moves the focus.
            if (coupon.typedCode) coupon.apply()
          }}
        />
        <span class="pm-caption" aria-hidden="true">
          Promo Code
        </span>
        {typedCode && !appliedCode && (
          <button
            type="button"
            class="pm-icon-button"
            aria-label="Clear the code"
            onClick={() => {
              coupon.remove()
              // The clear button is drawn only while an unapplied code is typed, so the focus must
              // not stay on it.
              input.current?.focus()
            }}
          >
            <i class="fa fa-times fa-small" />
          </button>
        )}
      </div>
      <button
        ref={button}
        type="button"
        class="button-pellmora-outline"
        onClick={() => (appliedCode ? coupon.remove() : coupon.apply())}
      >
        {appliedCode ? 'Clear' : 'Apply'}
      </button>
    </div>
  )
}
