/*
 * Starts the gift card page: once it has loaded, `showPage` gets its element and the controller
 * table, keyed by body id.
 */
import { whenPageLoaded } from '../bridge/page-loaded'
import { type ControllersByElementId, showPage } from '../common/show-page'
import { GiftCardsWidgetController } from '../gift-cards/gift-cards-widget-controller'
import type { BodyIdsOf } from './served'

const controllers: ControllersByElementId<BodyIdsOf<'scripts/gift_cards'>> = {
  'pellmora-gift-cards': { GiftCards: GiftCardsWidgetController },
}
whenPageLoaded(element => showPage(controllers, element))
