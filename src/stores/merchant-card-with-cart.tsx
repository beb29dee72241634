import { AvailableCartItems } from '../shopper/checkout/available-cart-items'
import type { StoreCardProps } from '../shopper/checkout/stores-for-cart'
import { MerchantCard } from './merchant-card'
import { milesText } from './nearness'

/** A store's card, and below it those products of the shopper's cart that the store sells. */
export function MerchantCardWithCart(props: StoreCardProps) {
  const { merchant, isCurrent, destination, cartContent, onSelectStore } = props
  const miles = milesText(merchant, destination)
  return (
    <article class="merchant-card-cart pm-card">
      <MerchantCard
        merchant={merchant}
        isCurrent={isCurrent}
        // Hides a distance of "0.00".
        distance={Number(miles) ? miles : undefined}
        onSelectStore={isCurrent ? undefined : onSelectStore}
      />
      <AvailableCartItems cartProducts={cartContent} />
    </article>
  )
}
