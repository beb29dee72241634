import { clubCheckout } from './club'
import { giftCardCheckout } from './gift-card'
import type { CheckoutVariant } from './item-for-sale'
import { ticketsCheckout } from './tickets'

/**
 * Returns how the checkout sells an item. `context` is the checkout element's property with the kind of item.
 * If the kind is unknown, the item is a wine club, because existing pages rely on that.
 */
export function getCheckoutVariant(context?: string): CheckoutVariant {
  if (context === 'event') return ticketsCheckout
  return context === 'gift-card' ? giftCardCheckout : clubCheckout
}
