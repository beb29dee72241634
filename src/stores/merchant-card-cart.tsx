import { CartCheckoutItems } from '../shopper/checkout/cart-checkout-items'
import type { StoreCardProps } from '../shopper/checkout/checkout-options'
import { MerchantCardBase } from './merchant-card-base'
import { milesText } from './nearness'

/** A store's card, and below it how much of the shopper's cart the store has. */
export function MerchantCardCart(props: StoreCardProps) {
  const { merchant, isCurrent, destination, cartContent, onSelectStore } = props
  const miles = milesText(merchant, destination)
  return (
    <article class="merchant-card-cart pm-card">
      <MerchantCardBase
        merchant={merchant}
        isCurrent={isCurrent}
        // A store very near would otherwise say "0.00 mi".
        distance={Number(miles) ? miles : undefined}
        onSelectStore={isCurrent ? undefined : onSelectStore}
      />
      <CartCheckoutItems cartProducts={cartContent} />
    </article>
  )
}
