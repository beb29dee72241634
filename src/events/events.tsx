import { Component, createRef } from 'preact'
import { accepted } from '../client/accepted'
import { orvix } from '../client/orvix'
import type { EventRecord } from '../client/records/event'
import { wordsFor } from '../client/words-for'
import { getShareLink } from '../common/share-bar'
import { catchFocus } from '../pieces/catch-focus'
import { NotLoaded } from '../pieces/not-loaded'
import { PlaceholderPage } from '../pieces/placeholder-page'
import { Skeleton } from '../pieces/skeleton'
import { KeptPlace } from '../store-front/kept-place'
import { EventCard } from './event-card'

interface EventsProps {
  merchantId: string
  /** The merchant's page that opens an event by its id. */
  baseUrl?: string
  onEventClick(event: EventRecord): void
}

const MOST = 30

/** What a store has planned. */
export class Events extends Component<EventsProps> {
  /** How far the list is scrolled. */
  place = 0
  private events?: EventRecord[]
  private failure?: string
  private readonly list = createRef<HTMLDivElement>()
  private keptPlace?: KeptPlace
  /** What led to the event that she opened last. */
  private opened?: Element | null

  override componentDidMount() {
    this.keptPlace = new KeptPlace(
      this.list.current!,
      () => this,
      () => {
        catchFocus(this.opened as HTMLElement)
        this.opened?.scrollIntoView({ block: 'nearest', behavior: 'instant' })
      },
    )
    void this.load()
  }

  override componentWillUnmount() {
    this.keptPlace?.end()
  }

  private readonly load = async () => {
    this.failure = undefined
    const coming = { start_time: new Date().toISOString() }
    const request = orvix().merchants.getEvents(this.props.merchantId, coming)
    try {
      const answer = await accepted(request.limit(MOST).order('start_time ASC').on())
      this.events = answer?.events ?? []
    } catch (failure) {
      this.failure = wordsFor(failure)
    }
  }

  render({ baseUrl, onEventClick }: EventsProps) {
    const { events, failure } = this
    return (
      <div ref={this.list} class="pm-page events">
        {events?.map(event => (
          <EventCard
            key={event.id}
            event={event}
            address={baseUrl && getShareLink({ baseUrl, type: 'event', id: event.id })}
            onOpen={() => {
              this.opened = document.activeElement
              onEventClick(event)
            }}
          />
        ))}
        {events?.length === 0 && (
          <PlaceholderPage
            icon="fa-calendar"
            title="No Events"
            subTitle="Please check back later."
          />
        )}
        {failure && (
          <NotLoaded title="The events didn’t load" reason={failure} onRetry={this.load} />
        )}
        {!events && !failure && <Skeleton picture lines={['60%', '40%', '100%']} />}
      </div>
    )
  }
}
