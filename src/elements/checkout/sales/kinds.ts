import { club } from './club'
import { giftCard } from './gift-card'
import type { SaleKind } from './sale'
import { tickets } from './tickets'

/** Pages that name nothing known have always sold clubs. */
export function saleKindOf(context?: string): SaleKind {
  if (context === 'event') return tickets
  return context === 'gift-card' ? giftCard : club
}
