import { endOfMonth, endOfWeek, startOfWeek } from 'date-fns'
import { decodePercentEscapes } from '../../../tools/decode-percent-escapes'
import { toText } from '../../../tools/to-text'

/** A filter for events, as it is in links and in the browser's history. */
export interface EventFilterParams {
  /** The name of a period in `PERIODS`, like "this_week". */
  event_state?: string
  /** The words to search for, encoded as in a URL: "%25" stands for "%". */
  event_search?: string
  /** The id of a store. */
  event_store?: string
}

interface Period {
  title: string
  from?(now: Date): Date
  to?(now: Date): Date
  showsLatestFirst?: true
}

const rightNow = (now: Date) => now

export const PERIODS = {
  upcoming: { title: 'Upcoming', from: rightNow },
  this_week: { title: 'This Week', from: startOfWeek, to: endOfWeek },
  this_month: { title: 'This Month', from: rightNow, to: endOfMonth },
  past: { title: 'Past', to: rightNow, showsLatestFirst: true },
} satisfies Record<string, Period>

export type PeriodName = keyof typeof PERIODS

export class EventFilter {
  period: PeriodName = 'upcoming'
  searchText = ''
  storeId?: string

  constructor({ event_state, event_search, event_store }: EventFilterParams = {}) {
    if (event_state && Object.hasOwn(PERIODS, event_state)) this.period = event_state as PeriodName
    this.searchText = decodePercentEscapes(toText(event_search))
    this.storeId = event_store
  }

  get urlParams(): EventFilterParams {
    const { period, searchText, storeId } = this
    return {
      event_state: period,
      ...(searchText && { event_search: searchText.replaceAll('%', '%25') }),
      ...(storeId && { event_store: storeId }),
    }
  }

  get backendQuery(): object {
    const { searchText, storeId } = this
    const { from, to, showsLatestFirst }: Period = PERIODS[this.period]
    const now = new Date()
    return {
      ...(from && { start_time: from(now).toISOString() }),
      ...(to && { end_time: to(now).toISOString() }),
      order_by: `start_time ${showsLatestFirst ? 'DESC' : 'ASC'}`,
      ...(searchText && { text: searchText }),
      ...(storeId && { merchant_ids: [storeId] }),
    }
  }
}
