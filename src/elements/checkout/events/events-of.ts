import type { ComponentType } from 'preact'
import { element } from '../../define-element'
import type { EventsBrowser } from './events-browser'

/** A store's events: drawn by `EventsBrowser`, which may be still to come. */
export function eventsOf(view: ComponentType<EventsBrowser['props']>) {
  return element({
    name: 'pm-elements.pm-events',
    view,
    inputs: ['merchantId', 'eventClick', 'associatedMerchants'],
    defaults: { associatedMerchants: [] },
    events: ['notifyEventClick', 'filterChanged'],
  })
}
