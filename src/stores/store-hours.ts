import { addDays, startOfDay } from 'date-fns'
import type { MerchantRecord, Weekday, WeekHours } from '../client/records/merchant'
import type { OfferType } from '../client/records/search'

type Kind = 'pick_up' | 'delivery'

/** When a store is open on one day. Past midnight it still is that day's evening. */
interface DayHours {
  opening: Date
  closing: Date
  closed: boolean
}

const WEEKDAYS: readonly Weekday[] = ['sun', 'mon', 'tue', 'wed', 'thu', 'fri', 'sat']
const WEEK = [0, 1, 2, 3, 4, 5, 6]

/** When a store can be bought from, on the clock of whoever asks. The week begins today, always. */
export class StoreHours {
  private readonly weeks: Record<Kind, WeekHours | undefined>

  constructor({ business_hours, delivery_hours }: Partial<MerchantRecord>) {
    this.weeks = { pick_up: business_hours, delivery: delivery_hours }
  }

  storeHoursFor(kind: string): WeekHours | undefined {
    return this.weeks[kind as Kind]
  }

  /** A day that the store says nothing readable about is closed. */
  on(day: Date, type: OfferType): DayHours {
    const kind = type === 'pick_up' ? 'pick_up' : 'delivery'
    const hours = this.weeks[kind]?.[WEEKDAYS[day.getDay()]!]
    const [opens, closes] = [hours?.opening, hours?.closing].map(minutesOf)
    const start = startOfDay(day)
    if (opens === undefined || closes === undefined || opens === closes)
      return { opening: start, closing: start, closed: true }
    const at = (minutes: number, date = start) => new Date(new Date(date).setHours(0, minutes))
    return {
      opening: at(opens),
      closing: at(closes, closes < opens ? addDays(start, 1) : start),
      closed: false,
    }
  }

  private week(type: OfferType): DayHours[] {
    return WEEK.map(days => this.on(addDays(new Date(), days), type))
  }

  hasStoreHours(): boolean {
    return [...this.week('pick_up'), ...this.week('delivery')].some(({ closed }) => !closed)
  }

  isOpenNow(type: OfferType = 'pick_up'): boolean {
    const now = new Date()
    const evenings = [addDays(now, -1), now].map(day => this.on(day, type))
    return evenings.some(
      ({ closed, opening, closing }) => !closed && now >= opening && now < closing,
    )
  }

  /** When its next day begins: "9:00", or "Friday, 9:00" when that is not within a day from now. */
  getNextOpenTimeString(): string | undefined {
    const now = new Date()
    // Today's morning may be over, and that of this day in a week be the next one.
    const days = [...WEEK, 7].map(ahead => this.on(addDays(now, ahead), 'pick_up'))
    const next = days.find(({ closed, opening }) => !closed && opening > now)?.opening
    if (!next) return undefined
    const time = `${next.getHours()}:${String(next.getMinutes()).padStart(2, '0')}`
    const isSoon = +next - +now < 24 * 3_600_000
    return isSoon ? time : `${next.toLocaleDateString('en-US', { weekday: 'long' })}, ${time}`
  }
}

const known = new WeakMap<object, StoreHours>()

/** The hours of a store's record, which stays as it is. */
export function hoursOf(merchant: Partial<MerchantRecord>): StoreHours {
  const hours = known.get(merchant) ?? new StoreHours(merchant)
  known.set(merchant, hours)
  return hours
}

function minutesOf(time?: string | null): number | undefined {
  const [, hours, minutes] = /^(\d{1,2}):(\d{2})/.exec(time ?? '') ?? []
  return hours === undefined ? undefined : Number(hours) * 60 + Number(minutes)
}
