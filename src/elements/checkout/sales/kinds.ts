import { club } from './club'
import { giftCard } from './gift-card'
import type { SaleKind } from './sale'
import { tickets } from './tickets'

/** Without a known `context`, a page sells a wine club: existing pages rely on that. */
export function saleKindOf(context?: string): SaleKind {
  if (context === 'event') return tickets
  return context === 'gift-card' ? giftCard : club
}
