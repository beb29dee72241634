import { CartController } from '../app/cart-controller'
import { whenPageLoaded } from '../bridge/page-loaded'
import { type Pages, showPage } from '../common/show-page'
import { clubContainerOf, wineClubsOf } from '../elements/checkout/clubs/clubs-of'
import { defineElement } from '../elements/define-element'
import { Cart } from '../models/cart'
import { lateView } from '../pieces/late-view'
import { dressed } from '../tools/later-parts'
import type { BodyIdsOf } from './served'

const pages: Pages<BodyIdsOf<'scripts/cart'>> = {
  starter: { Cart: CartController },
}
Object.assign(globalThis.OrvixObjects!, { Cart })
const lists = () => dressed(import('../elements/checkout/lists'), 'styles/checkout_elements')
defineElement(wineClubsOf(lateView(async () => (await lists()).WineClubs)))
defineElement(clubContainerOf(lateView(async () => (await lists()).ClubPage)))
whenPageLoaded(element => showPage(pages, element))
