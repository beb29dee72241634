/*
 * Waits for the page to load, then hands its element and the controller table to `showPage`.
 */
import { whenPageLoaded } from '../bridge/page-loaded'
import { type ControllersByElementId, showPage } from '../common/show-page'
import { StoreInfoWidgetController } from '../stores/info/store-info-widget-controller'
import type { BodyIdsOf } from './served'

/**
 * The outer key is an element's id.
 */
const controllers: ControllersByElementId<BodyIdsOf<'scripts/store_info'>> = {
  'pellmora-store-info': { StoreInfo: StoreInfoWidgetController },
}
whenPageLoaded(element => showPage(controllers, element))
