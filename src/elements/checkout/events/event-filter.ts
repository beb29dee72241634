import { endOfMonth, endOfWeek, startOfWeek } from 'date-fns'
import { decodePercentEscapes } from '../../../tools/decode-percent-escapes'
import { toText } from '../../../tools/to-text'

/** A filter for events, as it is in links and in the browser's history. */
export interface EventFilterParams {
  /** Not a state, but the name of a period in `PERIODS`, like "this_week". */
  event_state?: string
  /**
   * The words to search for. Escapes like "%20" are decoded when the filter is read, so a "%" that the shopper
   * has typed is written as "%25".
   */
  event_search?: string
  /** The id of a store. */
  event_store?: string
}

/** A period that the shopper can choose, to see only its events. */
interface Period {
  title: string
  from?(now: Date): Date
  to?(now: Date): Date
  /** Lists the events from the latest to the earliest. */
  showsLatestFirst?: true
}

/** For a period that starts or ends now. */
const rightNow = (now: Date) => now

export const PERIODS = {
  upcoming: { title: 'Upcoming', from: rightNow },
  this_week: { title: 'This Week', from: startOfWeek, to: endOfWeek },
  this_month: { title: 'This Month', from: rightNow, to: endOfMonth },
  past: { title: 'Past', to: rightNow, showsLatestFirst: true },
} satisfies Record<string, Period>

export type PeriodName = keyof typeof PERIODS

/** Which events show: a period, words to search for, and a store if the site has several. */
export class EventFilter {
  period: PeriodName = 'upcoming'
  searchText = ''
  storeId?: string

  constructor({ event_state, event_search, event_store }: EventFilterParams = {}) {
    if (event_state && Object.hasOwn(PERIODS, event_state)) this.period = event_state as PeriodName
    this.searchText = decodePercentEscapes(toText(event_search))
    this.storeId = event_store
  }

  /** The filter as parameters for links and for the browser's history. */
  get urlParams(): EventFilterParams {
    const { period, searchText, storeId } = this
    return {
      event_state: period,
      ...(searchText && { event_search: searchText.replaceAll('%', '%25') }),
      ...(storeId && { event_store: storeId }),
    }
  }

  /** The parameters of the request to the backend. */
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
