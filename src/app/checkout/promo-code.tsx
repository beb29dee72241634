import { createRef } from 'preact'
import type { Checkout } from './checkout'

/** A code counts once it is applied: until then the order waits for that. */
export function PromoCode({ checkout }: { checkout: Checkout }) {
  const { shell, cart, couponApplied } = checkout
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
          readOnly={couponApplied}
          value={couponApplied ? cart.promo_code : shell.temp_promo_code}
          onInput={event => {
            shell.temp_promo_code = event.currentTarget.value
          }}
          onKeyDown={event => {
            if (event.key !== 'Enter') return
            event.preventDefault()
            // Phones close their keyboard, and nobody loses her place.
            button.current?.focus()
            if (shell.temp_promo_code) checkout.applyCoupon()
          }}
        />
        <span class="pm-caption" aria-hidden="true">
          Promo Code
        </span>
        {shell.temp_promo_code && !couponApplied && (
          <button
            type="button"
            class="pm-icon-button"
            aria-label="Clear the code"
            onClick={() => {
              checkout.removeCoupon()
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
        onClick={() => (couponApplied ? checkout.removeCoupon() : checkout.applyCoupon())}
      >
        {couponApplied ? 'Clear' : 'Apply'}
      </button>
    </div>
  )
}
