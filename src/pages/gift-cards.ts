import { whenPageLoaded } from '../bridge/page-loaded'
import { type Pages, showPage } from '../common/show-page'
import { GiftCardsController } from '../gift-cards/gift-cards-controller'
import type { BodyIdsOf } from './served'

const pages: Pages<BodyIdsOf<'scripts/gift_cards'>> = {
  'pellmora-gift-cards': { GiftCards: GiftCardsController },
}
whenPageLoaded(element => showPage(pages, element))
