import { clubKind } from './club'
import { giftCardKind } from './gift-card'
import type { ItemKind } from './item-for-sale'
import { ticketsKind } from './tickets'

/**
 * Returns the kind of item that a checkout element sells. `context` is the element's property of this name.
 * Without a known `context` it is a wine club, because existing pages rely on that.
 */
export function getItemKind(context?: string): ItemKind {
  if (context === 'event') return ticketsKind
  return context === 'gift-card' ? giftCardKind : clubKind
}
