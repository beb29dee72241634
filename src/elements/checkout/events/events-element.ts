import type { ComponentType } from 'preact'
import { checkedElementSpec } from '../../define-element'
import type { EventsWithFilter } from './events-with-filter'

/**
 * Describes the custom element that shows a store's events, like tastings. `view` is `EventsWithFilter`, or a
 * `lazyView` that loads `EventsWithFilter` when a page first shows the element.
 */
export function storeEventsElementSpec(view: ComponentType<EventsWithFilter['props']>) {
  return checkedElementSpec({
    name: 'pm-elements.pm-events',
    view,
    inputs: ['merchantId', 'eventClick', 'associatedMerchants'],
    defaults: { associatedMerchants: [] },
    events: ['notifyEventClick', 'filterChanged'],
  })
}
