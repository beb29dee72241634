import { CartCheckoutItems } from '../shopper/checkout/cart-checkout-items'
import type { StoreCardProps } from '../shopper/checkout/checkout-options'
import { MerchantCardBase } from './merchant-card'
import { milesText } from './nearness'

/** A store, with what it has of the shopper's cart. */
export function MerchantCardCart(props: StoreCardProps) {
  const { merchant, isCurrent, destination, cartContent, onSelectStore } = props
  const miles = milesText(merchant, destination)
  return (
    <article class="merchant-card-cart pm-card">
      <MerchantCardBase
        merchant={merchant}
        isCurrent={isCurrent}
        // Around the corner it is none.
        distance={Number(miles) ? miles : undefined}
        onSelectStore={isCurrent ? undefined : onSelectStore}
      />
      <CartCheckoutItems cartProducts={cartContent} />
    </article>
  )
}
