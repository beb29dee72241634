/*
 * Registers two custom elements for wine clubs, and shows the wine club page after loading. The
 * elements come on top of the controller table, which covers only the page's own element id.
 */
import { whenPageLoaded } from '../bridge/page-loaded'
import { WineClubWidgetController } from '../clubs/wine-club-widget-controller'
import { type ControllersByElementId, showPage } from '../common/show-page'
import {
  clubPageElementSpec,
  storeClubsElementSpec,
} from '../elements/checkout/clubs/club-elements'
import { ClubPage } from '../elements/checkout/clubs/club-page'
import { StoreClubs } from '../elements/checkout/clubs/store-clubs'
import { defineElement } from '../elements/define-element'
import type { BodyIdsOf } from './served'

const controllers: ControllersByElementId<BodyIdsOf<'scripts/wine_club'>> = {
  'pellmora-wine-club': { WineClub: WineClubWidgetController },
}
// Both registrations come before `whenPageLoaded`, so they don't wait for its callback.
defineElement(storeClubsElementSpec(StoreClubs))
defineElement(clubPageElementSpec(ClubPage))
whenPageLoaded(element => showPage(controllers, element))
