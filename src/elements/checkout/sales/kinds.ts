import { clubKind } from './club'
import { giftCardKind } from './gift-card'
import type { ItemKind } from './item-for-sale'
import { ticketsKind } from './tickets'

/**
 * The kind of item that a page sells, from its `context`. Without a known `context` it is a wine club,
 * because existing pages rely on that.
 */
export function getItemKind(context?: string): ItemKind {
  if (context === 'event') return ticketsKind
  return context === 'gift-card' ? giftCardKind : clubKind
}
