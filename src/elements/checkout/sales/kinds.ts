import { club } from './club'
import { giftCard } from './gift-card'
import type { Kind } from './sale'
import { tickets } from './tickets'

/** Pages that name nothing known have always sold clubs. */
export function kindOf(context?: string): Kind {
  if (context === 'event') return tickets
  return context === 'gift-card' ? giftCard : club
}
