import { CartCheckoutItems } from '../shopper/checkout/cart-checkout-items'
import type { StoreCardProps } from '../shopper/checkout/checkout-options'
import { MerchantCardBase } from './merchant-card'

/** A store, with what it has of the shopper's cart. */
export function MerchantCardCart({ cartContent, onSelectStore, ...card }: StoreCardProps) {
  return (
    <article class="merchant-card-cart pm-card">
      <MerchantCardBase {...card} onSelectStore={card.isCurrent ? undefined : onSelectStore} />
      <CartCheckoutItems cartProducts={cartContent} />
    </article>
  )
}
