import { Component } from 'preact'
import { generateUniqueId } from '../../../bridge/unique-id'
import { dataOrThrow } from '../../../client/data-or-throw'
import { failureText } from '../../../client/failure-text'
import { defineGet } from '../../../client/operation'
import type { EventRecord } from '../../../client/records/event'
import { NotLoaded } from '../../../pieces/not-loaded'
import { PlaceholderPage } from '../../../pieces/placeholder-page'
import { LatestOnly } from '../../../tools/latest-only'
import { redraw } from '../../../view/redraw'
import { createBackendCalls } from '../../services/backend-api'
import { ListSkeleton } from '../list-skeleton'
import { EventFilter, type EventFilterParams } from './event-filter'
import { EventFilterForm, type SelectableStore } from './event-filter-form'
import { EventsList } from './events-list'
import { getSavedFilter, saveFilter } from './saved-filter'

interface EventsWithFilterProps {
  merchantId?: string
  /** All stores of the site, if it has several. The shopper can choose one in the filter. */
  associatedMerchants?: readonly SelectableStore[]
  /** Called with the store's event that the shopper has tapped, not with a DOM event. */
  eventClick?(event: EventRecord): void
  /** The custom element turns this call into the DOM event `notifyEventClick`. */
  notifyEventClick?(event: EventRecord): void
  filterChanged?(filter: EventFilterParams): void
}

const MAX_EVENTS = 30

const backend = createBackendCalls({
  getEvents: defineGet<(merchantId: string, query: object) => { events?: EventRecord[] }>(
    'merchants/{merchant_id}/events.json',
    // All fields of `query` become parameters of the request.
    ['...'],
  ),
})

export class EventsWithFilter extends Component<EventsWithFilterProps> {
  private readonly filter = new EventFilter(getSavedFilter())
  private readonly latestRequest = new LatestOnly()
  private readonly panelId = `pm-events-${generateUniqueId()}`
  private requestedStoreId?: string
  private events?: EventRecord[]
  private failure?: string

  override componentDidMount() {
    void this.load()
  }

  override componentDidUpdate() {
    if (this.props.merchantId === this.requestedStoreId) return
    void this.load()
    redraw()
  }

  private readonly load = async () => {
    const isLatest = this.latestRequest.start()
    const { merchantId } = this.props
    this.requestedStoreId = merchantId
    this.events = undefined
    this.failure = undefined
    if (!merchantId) return
    try {
      const query = { ...this.filter.backendQuery, skip: 0, limit: MAX_EVENTS }
      const answer = await dataOrThrow(backend.getEvents(merchantId, query))
      if (isLatest()) this.events = answer?.events ?? []
    } catch (failure) {
      if (isLatest()) this.failure = failureText(failure)
    }
  }

  private readonly changeFilter = (changes: Partial<EventFilter>) => {
    Object.assign(this.filter, changes)
    saveFilter(this.filter.urlParams)
    this.props.filterChanged?.(this.filter.urlParams)
    void this.load()
  }

  private readonly open = (event: EventRecord) => {
    // Saves the filter in the current entry of the browser's history, to which the shopper returns from the
    // event. Another script may have added this entry since the last save.
    saveFilter(this.filter.urlParams)
    const opened = { ...event, merchant_id: this.filter.storeId ?? this.requestedStoreId }
    this.props.eventClick?.(opened)
    this.props.notifyEventClick?.(opened)
  }

  render({ associatedMerchants = [] }: EventsWithFilterProps) {
    return (
      <div class="events">
        <EventFilterForm
          filter={this.filter}
          stores={associatedMerchants}
          panelId={this.panelId}
          onChange={this.changeFilter}
        />
        <div id={this.panelId} role="tabpanel" aria-label="Events">
          {this.renderResults()}
        </div>
      </div>
    )
  }

  private renderResults() {
    const { events, failure } = this
    if (failure)
      return <NotLoaded title="The events didn’t load" reason={failure} onRetry={this.load} />
    if (!events) return <ListSkeleton />
    if (events.length) return <EventsList events={events} eventClick={this.open} />
    return (
      <PlaceholderPage icon="fa-calendar" title="No Events" subTitle="Please check back later." />
    )
  }
}
