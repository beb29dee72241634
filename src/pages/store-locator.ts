/*
 * Connects the store locator's controller to its element id, and shows the page once it has
 * loaded.
 */
import { whenPageLoaded } from '../bridge/page-loaded'
import { type ControllersByElementId, showPage } from '../common/show-page'
import { StoreLocatorWidgetController } from '../store-front/store-locator/store-locator-widget-controller'
import type { BodyIdsOf } from './served'

const controllers: ControllersByElementId<BodyIdsOf<'scripts/store_locator_bundle'>> = {
  'pellmora-store-locator': { StoreLocator: StoreLocatorWidgetController },
}
// `showPage` gets the element only from this callback, never earlier.
whenPageLoaded(element => showPage(controllers, element))
