import { endOfMonth, endOfWeek, startOfWeek } from 'date-fns'
import { decodeEscapes } from '../../../tools/decode-escapes'
import { textOf } from '../../../tools/text-of'

/** A filter as it is in links and in the browser's history. In `event_search`, "%" is written as "%25". */
export interface FilterParams {
  event_state?: string
  event_search?: string
  event_store?: string
}

/** A choice for the time of the events that show. */
interface Span {
  title: string
  from?(now: Date): Date
  to?(now: Date): Date
  /** Shows the latest event first. */
  lastFirst?: true
}

const unchanged = (now: Date) => now

export const SPANS = {
  upcoming: { title: 'Upcoming', from: unchanged },
  this_week: { title: 'This Week', from: startOfWeek, to: endOfWeek },
  this_month: { title: 'This Month', from: unchanged, to: endOfMonth },
  past: { title: 'Past', to: unchanged, lastFirst: true },
} satisfies Record<string, Span>

export type SpanName = keyof typeof SPANS

/** Which events show: their time, words to search for, and a store if the site has several. */
export class EventFilter {
  span: SpanName = 'upcoming'
  words = ''
  store?: string

  constructor({ event_state, event_search, event_store }: FilterParams = {}) {
    if (event_state && Object.hasOwn(SPANS, event_state)) this.span = event_state as SpanName
    this.words = decodeEscapes(textOf(event_search))
    this.store = event_store
  }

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
