import { Component } from 'preact'
import { generateUniqueId } from '../../../bridge/unique-id'
import { dataOrThrow } from '../../../client/data-or-throw'
import { defineGet } from '../../../client/operation'
import type { EventRecord } from '../../../client/records/event'
import { AsyncContent } from '../../../pieces/async-content'
import { PlaceholderPage } from '../../../pieces/placeholder-page'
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
  private readonly panelId = `pm-events-${generateUniqueId()}`

  private load(merchantId: string) {
    const query = { ...this.filter.backendQuery, skip: 0, limit: MAX_EVENTS }
    return dataOrThrow(backend.getEvents(merchantId, query))
  }

  private readonly changeFilter = (changes: Partial<EventFilter>) => {
    Object.assign(this.filter, changes)
    saveFilter(this.filter.urlParams)
    this.props.filterChanged?.(this.filter.urlParams)
  }

  private readonly open = (event: EventRecord) => {
    // Saves the filter in the current entry of the browser's history, to which the shopper returns from the
    // event. Another script may have added this entry since the last save.
    saveFilter(this.filter.urlParams)
    const opened = { ...event, merchant_id: this.filter.storeId ?? this.props.merchantId }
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
    const { merchantId } = this.props
    if (!merchantId) return <ListSkeleton />
    return (
      <AsyncContent
        key={JSON.stringify([merchantId, this.filter.urlParams])}
        load={() => this.load(merchantId)}
        failureTitle="The events didn’t load"
        placeholder={<ListSkeleton />}
      >
        {answer =>
          answer?.events?.length ? (
            <EventsList events={answer.events} eventClick={this.open} />
          ) : (
            <PlaceholderPage
              icon="fa-calendar"
              title="No Events"
              subTitle="Please check back later."
            />
          )
        }
      </AsyncContent>
    )
  }
}
