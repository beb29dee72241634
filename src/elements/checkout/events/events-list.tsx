import type { EventRecord } from '../../../client/records/event'
import { isPresent } from '../../../tools/is-blank'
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

/** The merchant's page itself handles a tap on this event. Shows nothing until the page has set the event. */
export function SingleEventRow({ event }: { event?: EventRecord }) {
  return event && isPresent(event) ? <EventCard event={event} /> : null
}
