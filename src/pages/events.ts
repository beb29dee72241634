import { whenPageLoaded } from '../bridge/page-loaded'
import { type Pages, showPage } from '../common/show-page'
import { TILE } from '../elements/catalogue/tile'
import { EventsBrowser } from '../elements/checkout/events/events-browser'
import { eventsOf } from '../elements/checkout/events/events-of'
import { defineElement } from '../elements/define-element'
import { EventsWidgetController } from '../events/events-widget-controller'
import type { BodyIdsOf } from './served'

const pages: Pages<BodyIdsOf<'scripts/events'>> = {
  'pellmora-events': { Events: EventsWidgetController },
}
defineElement(TILE)
defineElement(eventsOf(EventsBrowser))
whenPageLoaded(element => showPage(pages, element))
