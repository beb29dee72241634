import type { EventRecord } from '../../../client/records/event'
import { EventCard } from './event-card'

interface EventsListProps {
  events?: readonly EventRecord[]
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

/** The merchant's page itself handles a tap on this event. */
export function SingleEventRow({ event }: { event?: EventRecord }) {
  return event ? <EventCard event={event} /> : null
}
