import { clubCheckout } from './club'
import { giftCardCheckout } from './gift-card'
import type { CheckoutVariant } from './item-for-sale'
import { ticketsCheckout } from './tickets'

/**
 * Returns what the checkout does differently for tickets, a gift card or a club. Merchants' pages set `context`
 * to one of these kinds. Existing pages rely on it that any other text means a club.
 */
export function getCheckoutVariant(context?: string): CheckoutVariant {
  if (context === 'event') return ticketsCheckout
  return context === 'gift-card' ? giftCardCheckout : clubCheckout
}
