import type { ComponentType } from 'preact'
import { elementSpec } from '../../define-element'
import type { EventsBrowser } from './events-browser'

/** A store's events: drawn by `EventsBrowser`, which may be still to come. */
export function eventsElement(view: ComponentType<EventsBrowser['props']>) {
  return elementSpec({
    name: 'pm-elements.pm-events',
    view,
    inputs: ['merchantId', 'eventClick', 'associatedMerchants'],
    defaults: { associatedMerchants: [] },
    events: ['notifyEventClick', 'filterChanged'],
  })
}
