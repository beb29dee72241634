import type { CheckoutFlow } from './checkout-flow'

/** The order's promo code. A code that the shopper types counts only after she has pressed "Apply". */
export class Coupon {
  constructor(
    private readonly flow: Pick<CheckoutFlow, 'sdkCart' | 'temp_promo_code'>,
    private readonly onChange: () => void,
  ) {
    if (!this.applied) this.typed = ''
  }

  get applied(): string {
    return this.flow.sdkCart.promo_code
  }

  get typed(): string {
    return this.flow.temp_promo_code
  }

  set typed(code: string) {
    this.flow.temp_promo_code = code
  }

  get isOnlyTyped(): boolean {
    const typed = this.typed.trim()
    return typed !== '' && typed !== this.applied
  }

  apply() {
    this.flow.sdkCart.promo_code = this.typed.trim()
    this.onChange()
  }

  remove() {
    this.typed = ''
    this.flow.sdkCart.promo_code = ''
    this.onChange()
  }
}
