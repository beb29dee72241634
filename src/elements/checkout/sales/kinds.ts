import { club } from './club'
import { giftCard } from './gift-card'
import type { SaleKind } from './sale'
import { tickets } from './tickets'

/**
 * The kind of item that a page sells, from its `context`. Without a known `context` it is a wine club,
 * because existing pages rely on that.
 */
export function saleKindOf(context?: string): SaleKind {
  if (context === 'event') return tickets
  return context === 'gift-card' ? giftCard : club
}
