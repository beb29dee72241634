import type { EventRecord } from '../../../client/records/event'
import { EventCard } from './event-card'

interface EventsListProps {
  events?: readonly EventRecord[]
  /** Called with the event that the shopper has tapped. */
  eventClick?(event: EventRecord): void
}

export function EventsList({ events = [], eventClick }: EventsListProps) {
  return (
    <div class="events">
      {events.map(event => (
        <EventCard key={event.id} event={event} onOpen={() => eventClick?.(event)} />
      ))}
    </div>
  )
}

/** A single event. What happens after a tap is up to the merchant's page. */
export function SingleEventRow({ event }: { event?: EventRecord }) {
  return event ? <EventCard event={event} /> : null
}
