/*
 * Starts the page of past orders: once it has loaded, `showPage` gets its element and the
 * controller table.
 */
import { OrderHistoryWidgetController } from '../account/order-history/order-history-widget-controller'
import { whenPageLoaded } from '../bridge/page-loaded'
import { type ControllersByElementId, showPage } from '../common/show-page'
import { PRODUCT_TILE_ELEMENT } from '../elements/catalogue/product-tile'
import { defineElement } from '../elements/define-element'
import type { BodyIdsOf } from './served'

const controllers: ControllersByElementId<BodyIdsOf<'scripts/order_history'>> = {
  'pellmora-order-history': { OrderHistory: OrderHistoryWidgetController },
}
// Registers the tile element before asking for the page, so that the definition doesn't wait for
// loading.
defineElement(PRODUCT_TILE_ELEMENT)
whenPageLoaded(element => showPage(controllers, element))
