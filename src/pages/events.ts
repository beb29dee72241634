/*
 * Starts the events page: it registers the custom elements first, then waits for the page to load
 * and passes its element to `showPage` with the controller table.
 */
import { whenPageLoaded } from '../bridge/page-loaded'
import { type ControllersByElementId, showPage } from '../common/show-page'
import { PRODUCT_TILE_ELEMENT } from '../elements/catalogue/product-tile'
import { storeEventsElementSpec } from '../elements/checkout/events/events-element'
import { EventsWithFilter } from '../elements/checkout/events/events-with-filter'
import { defineElement } from '../elements/define-element'
import { EventsWidgetController } from '../events/events-widget-controller'
import type { BodyIdsOf } from './served'

/**
 * Only the page `events` lists `scripts/events` in its `bodyScripts`, so `BodyIdsOf` comes to
 * `'pellmora-events'`.
 */
const controllers: ControllersByElementId<BodyIdsOf<'scripts/events'>> = {
  'pellmora-events': { Events: EventsWidgetController },
}
defineElement(PRODUCT_TILE_ELEMENT)
defineElement(storeEventsElementSpec(EventsWithFilter))
whenPageLoaded(element => showPage(controllers, element))
