import type { CheckoutShell } from './checkout-shell'

/** The order's promo code. A code that the shopper types counts only after she has pressed "Apply". */
export class Coupon {
  constructor(
    private readonly shell: Pick<CheckoutShell, 'sdkCart' | 'temp_promo_code'>,
    private readonly onChange: () => void,
  ) {
    if (!this.applied) this.typed = ''
  }

  get applied(): string {
    return this.shell.sdkCart.promo_code
  }

  get typed(): string {
    return this.shell.temp_promo_code
  }

  set typed(code: string) {
    this.shell.temp_promo_code = code
  }

  get isOnlyTyped(): boolean {
    const typed = this.typed.trim()
    return typed !== '' && typed !== this.applied
  }

  apply() {
    this.shell.sdkCart.promo_code = this.typed.trim()
    this.onChange()
  }

  remove() {
    this.typed = ''
    this.shell.sdkCart.promo_code = ''
    this.onChange()
  }
}
