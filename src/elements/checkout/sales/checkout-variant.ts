import { clubCheckout } from './club'
import { giftCardCheckout } from './gift-card'
import type { CheckoutVariant } from './item-for-sale'
import { ticketsCheckout } from './tickets'

/**
 * Returns the kind of item that a checkout element sells. `context` is the element's property of this name.
 * Without a known `context` it is a wine club, because existing pages rely on that.
 */
export function getCheckoutVariant(context?: string): CheckoutVariant {
  if (context === 'event') return ticketsCheckout
  return context === 'gift-card' ? giftCardCheckout : clubCheckout
}
