/*
 * Draws one store of the checkout's store list, with its name, address and distance above the
 * cart's content at that store.
 */
import { CartCheckoutItems } from '../../../../src/shopper/checkout/cart-checkout-items'
import type { StoreCardProps } from '../../../../src/shopper/checkout/checkout-options'

/**
 * The current store gets a badge in place of the button, so it can't be selected again. For other
 * stores the click goes straight to the caller's onSelectStore.
 */
export function StoreCard(props: StoreCardProps) {
  const { merchant, distance, isCurrent, cartContent, onSelectStore } = props
  return (
    <article class="merchant-card pm-card">
      <div class="merchant-card-head">
        <h3 class="pm-primary-alt-color">{merchant.name}</h3>
        {isCurrent ? (
          <span class="pm-badge">Current Store</span>
        ) : (
          <button type="button" class="pm-clear-button" onClick={onSelectStore}>
            Select Store
          </button>
        )}
        <p class="pm-note">{merchant.address?.full_address}</p>
        {distance && (
          <p class="pm-note" translate={false}>
            {distance} mi
          </p>
        )}
      </div>
      <CartCheckoutItems cartProducts={cartContent} />
    </article>
  )
}
