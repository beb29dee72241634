import { whenPageLoaded } from '../bridge/page-loaded'
import { type Pages, showPage } from '../common/show-page'
import { PRODUCT_TILE } from '../elements/catalogue/product-tile'
import { EventsBrowser } from '../elements/checkout/events/events-browser'
import { eventsElement } from '../elements/checkout/events/events-element'
import { defineElement } from '../elements/define-element'
import { EventsWidgetController } from '../events/events-widget-controller'
import type { BodyIdsOf } from './served'

const pages: Pages<BodyIdsOf<'scripts/events'>> = {
  'pellmora-events': { Events: EventsWidgetController },
}
defineElement(PRODUCT_TILE)
defineElement(eventsElement(EventsBrowser))
whenPageLoaded(element => showPage(pages, element))
