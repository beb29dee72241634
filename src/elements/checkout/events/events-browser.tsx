/*
 * Loads and shows a store's events, keeping the request's state in plain fields of the component.
 * A mount, a new `merchantId`, a changed filter and a retry all start `load`, which clears
 * `events` and `failure` before the answer or the error sets one of them. `results` picks the view
 * from these two fields. The filter object lives as long as the component: changes are written
 * into it, and it is saved after a change and before an event opens.
 */
import { Component } from 'preact'
import { generateUniqueId } from '../../../bridge/unique-id'
import { dataOrThrow } from '../../../client/data-or-throw'
import { failureText } from '../../../client/failure-text'
import { get } from '../../../client/operation'
import type { EventRecord } from '../../../client/records/event'
import { NotLoaded } from '../../../pieces/not-loaded'
import { PlaceholderPage } from '../../../pieces/placeholder-page'
import { latestOnly } from '../../../tools/latest-only'
import { refresh } from '../../../view/refresh'
import { throughSite } from '../../services/orvix-api'
import { ListSkeleton } from '../list-skeleton'
import { EventFilter, type FilterParams } from './event-filter'
import { type AssociatedStore, EventsFilter } from './events-filter'
import { EventsList } from './events-list'
import { savedFilter, saveFilter } from './saved-filter'

interface EventsBrowserProps {
  merchantId?: string
  /** The site's stores, if it has several. */
  associatedMerchants?: readonly AssociatedStore[]
  eventClick?(event: EventRecord): void
  notifyEventClick?(event: EventRecord): void
  filterChanged?(filter: FilterParams): void
}

const MAX_EVENTS = 30

const backend = throughSite({
  getEvents: get<(merchantId: string, query: object) => { events?: EventRecord[] }>(
    'merchants/{merchant_id}/events.json',
    ['...'],
  ),
})

/** A store's events, with a filter for time, store and words. */
export class EventsBrowser extends Component<EventsBrowserProps> {
  private readonly filter = new EventFilter(savedFilter())
  private readonly requests = latestOnly()
  /**
   * Ties the filter's controls to the panel below. It is unique because a page can have several of
   * these elements.
   */
  private readonly panel = `pm-events-${generateUniqueId()}`
  /** The store whose events were requested last. */
  private requestedStore?: string
  private events?: EventRecord[]
  private failure?: string

  override componentDidMount() {
    void this.load()
  }

  override componentDidUpdate() {
    // `load` sets `requestedStore` before it first waits, so the update that `refresh` causes
    // finds both equal and ends here. Otherwise updates and requests would repeat endlessly.
    if (this.props.merchantId === this.requestedStore) return
    void this.load()
    refresh()
  }

  private readonly load = async () => {
    // Taken before the check for a store, so that an answer still on its way is outdated even when
    // the new `merchantId` is empty.
    const isLatest = this.requests()
    const { merchantId } = this.props
    this.requestedStore = merchantId
    this.events = undefined
    this.failure = undefined
    if (!merchantId) return
    try {
      const query = { ...this.filter.query, skip: 0, limit: MAX_EVENTS }
      const answer = await dataOrThrow(backend.getEvents(merchantId, query))
      // An answer without a list counts as an empty one, because undefined would leave the
      // skeleton on the page.
      if (isLatest()) this.events = answer?.events ?? []
    } catch (failure) {
      if (isLatest()) this.failure = failureText(failure)
    }
  }

  private readonly change = (changes: Partial<EventFilter>) => {
    // Has to come first, since the saved filter, the callback and the new request all read this
    // object.
    Object.assign(this.filter, changes)
    saveFilter(this.filter.params)
    this.props.filterChanged?.(this.filter.params)
    void this.load()
  }

  private readonly open = (event: EventRecord) => {
    // Another script may have added an entry to the browser's history since the last change, which needs the
    // filter as well.
    saveFilter(this.filter.params)
    const opened = { ...event, merchant_id: this.filter.store ?? this.requestedStore }
    this.props.eventClick?.(opened)
    this.props.notifyEventClick?.(opened)
  }

  render({ associatedMerchants = [] }: EventsBrowserProps) {
    return (
      <div class="events">
        <EventsFilter
          filter={this.filter}
          stores={associatedMerchants}
          panel={this.panel}
          onChange={this.change}
        />
        <div id={this.panel} role="tabpanel" aria-label="Events">
          {this.results()}
        </div>
      </div>
    )
  }

  private results() {
    const { events, failure } = this
    // Checked before `events`, which is undefined after a failure too and would show the skeleton.
    if (failure)
      return <NotLoaded title="The events didn’t load" reason={failure} onRetry={this.load} />
    if (!events) return <ListSkeleton />
    if (events.length) return <EventsList events={events} eventClick={this.open} />
    return (
      <PlaceholderPage icon="fa-calendar" title="No Events" subTitle="Please check back later." />
    )
  }
}
