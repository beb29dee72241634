import { clubCheckout } from './club'
import { giftCardCheckout } from './gift-card'
import type { CheckoutVariant } from './item-for-sale'
import { ticketsCheckout } from './tickets'

/**
 * `context` is the kind of item that the merchant's page has set. An unknown kind means a club, because
 * existing pages rely on that.
 */
export function getCheckoutVariant(context?: string): CheckoutVariant {
  if (context === 'event') return ticketsCheckout
  return context === 'gift-card' ? giftCardCheckout : clubCheckout
}
