import { endOfMonth, endOfWeek, startOfWeek } from 'date-fns'
import { decodeEscapes } from '../../../tools/decode-escapes'
import { textOf } from '../../../tools/text-of'

/** A filter for events, as it is in links and in the browser's history. */
export interface FilterParams {
  /** The name of a period in `SPANS`, like "this_week". */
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
interface Span {
  title: string
  from?(now: Date): Date
  to?(now: Date): Date
  /** Shows the latest event first. */
  lastFirst?: true
}

/** For a period that starts or ends now. */
const unchanged = (now: Date) => now

export const SPANS = {
  upcoming: { title: 'Upcoming', from: unchanged },
  this_week: { title: 'This Week', from: startOfWeek, to: endOfWeek },
  this_month: { title: 'This Month', from: unchanged, to: endOfMonth },
  past: { title: 'Past', to: unchanged, lastFirst: true },
} satisfies Record<string, Span>

export type SpanName = keyof typeof SPANS

/** Which events show: a period, words to search for, and a store if the site has several. */
export class EventFilter {
  span: SpanName = 'upcoming'
  words = ''
  store?: string

  constructor({ event_state, event_search, event_store }: FilterParams = {}) {
    if (event_state && Object.hasOwn(SPANS, event_state)) this.span = event_state as SpanName
    this.words = decodeEscapes(textOf(event_search))
    this.store = event_store
  }

  /** The filter for links and for the browser's history. */
  get params(): FilterParams {
    const { span, words, store } = this
    return {
      event_state: span,
      ...(words && { event_search: words.replaceAll('%', '%25') }),
      ...(store && { event_store: store }),
    }
  }

  /** The parameters of the request to the backend. */
  get query(): object {
    const { words, store } = this
    const { from, to, lastFirst }: Span = SPANS[this.span]
    const now = new Date()
    return {
      ...(from && { start_time: from(now).toISOString() }),
      ...(to && { end_time: to(now).toISOString() }),
      order_by: `start_time ${lastFirst ? 'DESC' : 'ASC'}`,
      ...(words && { text: words }),
      ...(store && { merchant_ids: [store] }),
    }
  }
}
