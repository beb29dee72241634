import type { ComponentType } from 'preact'
import { elementSpec } from '../../define-element'
import type { EventsWithFilter } from './events-with-filter'

/**
 * The element of a store's events. `view` is `EventsBrowser`, or a `lateView` of it, whose script loads
 * later.
 */
export function eventsElementSpec(view: ComponentType<EventsWithFilter['props']>) {
  return elementSpec({
    name: 'pm-elements.pm-events',
    view,
    inputs: ['merchantId', 'eventClick', 'associatedMerchants'],
    defaults: { associatedMerchants: [] },
    events: ['notifyEventClick', 'filterChanged'],
  })
}
