/*
 * Starts the cart page: registers the two club elements, whose views load later, and hands
 * `CartController` to `showPage` once the page has loaded.
 */
import { CartController } from '../app/cart-controller'
import { whenPageLoaded } from '../bridge/page-loaded'
import { type ControllersByElementId, showPage } from '../common/show-page'
import {
  clubPageElementSpec,
  storeClubsElementSpec,
} from '../elements/checkout/clubs/club-elements'
import { defineElement } from '../elements/define-element'
import { Cart } from '../models/cart'
import { lazyView } from '../pieces/lazy-view'
import { withStyleSheet } from '../tools/late-scripts'
import type { BodyIdsOf } from './served'

const controllers: ControllersByElementId<BodyIdsOf<'scripts/cart'>> = {
  starter: { Cart: CartController },
}
// `OrvixObjects` must exist by now: `Object.assign` throws if its target is undefined.
Object.assign(globalThis.OrvixObjects!, { Cart })
/**
 * Both views call this, but the browser evaluates an imported module only once.
 */
const loadClubViews = () =>
  withStyleSheet(import('../elements/checkout/lists'), 'styles/checkout_elements')
defineElement(storeClubsElementSpec(lazyView(async () => (await loadClubViews()).StoreClubs)))
defineElement(clubPageElementSpec(lazyView(async () => (await loadClubViews()).ClubPage)))
whenPageLoaded(element => showPage(controllers, element))
