import type { ComponentType } from 'preact'
import { elementSpec } from '../../define-element'
import type { EventsBrowser } from './events-browser'

/**
 * The element of a store's events. `view` is `EventsBrowser`, or a `lateView` of it, whose script loads
 * later.
 */
export function eventsElement(view: ComponentType<EventsBrowser['props']>) {
  return elementSpec({
    name: 'pm-elements.pm-events',
    view,
    inputs: ['merchantId', 'eventClick', 'associatedMerchants'],
    defaults: { associatedMerchants: [] },
    events: ['notifyEventClick', 'filterChanged'],
  })
}
