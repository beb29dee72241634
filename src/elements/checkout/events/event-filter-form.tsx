/*
 * Lets shoppers narrow down a list of events by period, store and words. The filter belongs to the
 * parent: the form shows what it gets in `filter` and reports changes through `onChange`. A period
 * or store is reported as soon as it is chosen, but typed words wait in the form until it is
 * submitted.
 */
import { Component } from 'preact'
import { Tabs } from '../../../pieces/tabs'
import { type EventFilter, PERIODS, type PeriodName } from './event-filter'

type StoreRecord = { id: string; name?: string }

/** A store's record, or an entry of the site's configuration, which has the record in `merchant`. */
export type SelectableStore = StoreRecord | { merchant: StoreRecord }

interface EventFilterFormProps {
  filter: EventFilter
  stores: readonly SelectableStore[]
  /** The id of the element that shows the events. */
  panelId: string
  onChange(changes: Partial<Pick<EventFilter, 'period' | 'searchText' | 'storeId'>>): void
}

/**
 * The tabs keep the order of `PERIODS`. The cast is needed because `Object.entries` types its keys
 * as plain strings.
 */
const TABS = Object.entries(PERIODS).map(([value, { title }]) => ({
  value: value as PeriodName,
  title,
  hook: 'event-filter-tab',
}))

export class EventFilterForm extends Component<EventFilterFormProps> {
  /**
   * Copied from the filter once, when the form is created. From then on it follows the input and
   * not the props.
   */
  private typedWords = this.props.filter.searchText

  private readonly search = (event: SubmitEvent) => {
    // Without this the browser would send the form itself and leave the page.
    event.preventDefault()
    const { filter, onChange } = this.props
    // Submitting the same words again reports nothing, so it causes no needless search.
    if (this.typedWords !== filter.searchText) onChange({ searchText: this.typedWords })
  }

  /**
   * The choice of a store appears from two stores on. Without a `storeId` it shows the disabled
   * first option, which can't be chosen, so a shopper can switch stores here but not go back to
   * none.
   */
  render({ filter, stores, panelId, onChange }: EventFilterFormProps) {
    return (
      <form class="events-filter" onSubmit={this.search}>
        <div class="events-spans" data-hook="filter-tab-group">
          <Tabs
            label="When"
            tabs={TABS}
            selected={filter.period}
            panelId={panelId}
            onSelect={period => onChange({ period })}
          />
        </div>
        {stores.length > 1 && (
          <span class="pm-select">
            <select
              class="pm-input"
              aria-label="Choose Store"
              value={filter.storeId ?? ''}
              onChange={event => onChange({ storeId: event.currentTarget.value })}
            >
              <option value="" disabled>
                Choose Store
              </option>
              {stores.map(store => {
                // `{ id: 'm1' }` and `{ merchant: { id: 'm1' } }` both give the option `m1`. A
                // plain record must not have a `merchant` key, or it would be read as a
                // configuration entry.
                const { id, name } = 'merchant' in store ? store.merchant : store
                return (
                  <option key={id} value={id} data-hook="single-store-option">
                    {name}
                  </option>
                )
              })}
            </select>
          </span>
        )}
        <div class="search-box">
          <i class="fa fa-search" />
          <input
            class="pm-input"
            type="search"
            aria-label="Search events..."
            placeholder="Search events..."
            enterkeyhint="search"
            data-hook="event-search-text"
            value={this.typedWords}
            onInput={event => {
              // Each render writes this field back into the input, so it has to keep up with the
              // typing or a redraw would undo it.
              this.typedWords = event.currentTarget.value
            }}
          />
        </div>
      </form>
    )
  }
}
