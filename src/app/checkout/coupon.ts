/*
 * Keeps two codes apart, both on the checkout flow: the draft in `temp_promo_code` and the applied
 * one in the cart. `apply` copies the first into the second.
 */
import type { CheckoutFlow } from './checkout-flow'

/** The order's promo code. A code that the shopper types counts only once they apply it. */
export class Coupon {
  constructor(
    private readonly flow: Pick<CheckoutFlow, 'sdkCart' | 'temp_promo_code'>,
    private readonly onChange: () => void,
  ) {
    if (!this.appliedCode) this.typedCode = ''
  }

  get appliedCode(): string {
    return this.flow.sdkCart.promo_code
  }

  get typedCode(): string {
    return this.flow.temp_promo_code
  }

  set typedCode(code: string) {
    this.flow.temp_promo_code = code
  }

  get hasUnappliedCode(): boolean {
    const typed = this.typedCode.trim()
    return typed !== '' && typed !== this.appliedCode
  }

  apply() {
    this.flow.sdkCart.promo_code = this.typedCode.trim()
    this.onChange()
  }

  remove() {
    // If the draft stayed, `hasUnappliedCode` would turn true as soon as the cart's code is empty.
    this.typedCode = ''
    this.flow.sdkCart.promo_code = ''
    this.onChange()
  }
}
