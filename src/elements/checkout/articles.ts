/*
 * Checks that a store really has the thing a page wants to sell, and gives its name. `kindOf`
 * turns the page's context into a `Kind`; its `find` asks the backend, and `missing` is the text
 * for when nothing is found.
 */
import { accepted } from '../../client/accepted'
import { shownAlone, wineClubs } from '../../client/operations/without-cart'
import { sameId } from '../../tools/same-id'
import { throughSite } from '../services/orvix-api'

const backend = throughSite({ shownAlone, wineClubs })

/** What is for sale here, and under which name. */
export interface Article {
  id: string
  name: string
}

interface Kind {
  /** What a page says that leads to none. */
  missing: string
  find(merchantId: string, id: string): Promise<Article | undefined>
}

const EVENT: Kind = {
  missing: 'Event does not exist',
  async find(merchantId, id) {
    const answer = await accepted(backend.shownAlone.getEvent(merchantId, id))
    // The id is the one asked for, not one from the answer. An event without a title still counts
    // as found, with an empty name.
    return answer?.event && { id, name: answer.event.title ?? '' }
  },
}

const GIFT_CARD: Kind = {
  missing: 'Gift card does not exist',
  async find(merchantId, id) {
    const answer = await accepted(backend.shownAlone.getGiftCards(merchantId))
    // The backend gives all cards of the store, so the id only has to be among them. Each card
    // gets the same fixed name.
    const isThere = answer?.gift_cards?.some(card => sameId(card.id, id))
    return isThere ? { id, name: 'Online Gift Card' } : undefined
  },
}

const CLUB: Kind = {
  missing: 'Wine club does not exist',
  async find(merchantId, id) {
    const clubs = await accepted(backend.wineClubs.getWineClubs(merchantId))
    const club = clubs?.find(club => sameId(club.id, id))
    return club && { id, name: club.name ?? '' }
  },
}

/** Pages that name nothing they know have always sold clubs. */
export function kindOf(context?: string): Kind {
  if (context === 'event') return EVENT
  return context === 'gift-card' ? GIFT_CARD : CLUB
}
