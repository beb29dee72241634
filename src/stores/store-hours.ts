import { addDays, addHours, isSameDay, startOfDay, startOfHour } from 'date-fns'
import type { MerchantRecord, Weekday, WeekHours } from '../client/records/merchant'
import type { OfferType } from '../client/records/search'
import { parseLocalTime } from '../tools/local-time'

type HoursKind = 'pick_up' | 'delivery'

/** A store's hours on one day. `closing` can be after midnight, on the next day. */
interface DayHours {
  opening: Date
  closing: Date
  closed: boolean
}

/**
 * A day and a time, as chosen in a form. `time` can also be the word "Now", or "Closed" on a day without hours.
 * Both words are replaced by the current time.
 */
export interface DateTimeChoice {
  date?: Date | string
  time?: Date | string
}

/** An hour that can be chosen for an order. If there is none, the only choice is "Closed". */
export type HourChoice = Date | 'Now' | 'Closed'

const WEEKDAYS: readonly Weekday[] = ['sun', 'mon', 'tue', 'wed', 'thu', 'fri', 'sat']
const DAYS_AHEAD = [0, 1, 2, 3, 4, 5, 6]

/**
 * A store's opening and delivery hours in the seven days from today. Times aren't converted between time
 * zones: a store that opens at 9:00 is open from 9:00 on the shopper's clock.
 */
export class StoreHours {
  /** The opening hours (`pick_up`) and the delivery hours, unchanged from the store's record. */
  readonly original_data: Record<HoursKind, WeekHours | undefined>

  constructor({ business_hours, delivery_hours }: Partial<MerchantRecord>) {
    this.original_data = { pick_up: business_hours, delivery: delivery_hours }
  }

  storeHoursFor(kind: string): WeekHours | undefined {
    return this.original_data[kind as HoursKind]
  }

  /** The hours of one day. A day without valid hours in the record is closed. */
  getDayHours(day: Date, type: OfferType): DayHours {
    const kind = type === 'pick_up' ? 'pick_up' : 'delivery'
    const thisWeek = this.original_data[kind]?.[WEEKDAYS[day.getDay()]!]
    // An exception, as on a holiday, is only for this week. On the same weekday of later weeks the store has its
    // usual hours.
    const isLater = day >= addDays(startOfDay(new Date()), DAYS_AHEAD.length)
    const usual = thisWeek?.original_hours
    const hours = isLater && usual?.opening ? usual : thisWeek
    const [opens, closes] = [hours?.opening, hours?.closing].map(minutesSinceMidnight)
    const start = startOfDay(day)
    if (opens === undefined || closes === undefined || opens === closes)
      return { opening: start, closing: start, closed: true }
    const timeOn = (minutes: number, date = start) => new Date(new Date(date).setHours(0, minutes))
    return {
      opening: timeOn(opens),
      closing: timeOn(closes, closes < opens ? addDays(start, 1) : start),
      closed: false,
    }
  }

  private getHoursOfNextDays(type: OfferType): DayHours[] {
    return DAYS_AHEAD.map(days => this.getDayHours(addDays(new Date(), days), type))
  }

  /** Whether the store is open or delivers on any of the next seven days. */
  hasStoreHours(): boolean {
    return [...this.getHoursOfNextDays('pick_up'), ...this.getHoursOfNextDays('delivery')].some(
      ({ closed }) => !closed,
    )
  }

  hasNoStoreHours(): boolean {
    return !this.hasStoreHours()
  }

  /** The days on which shoppers can't pick up an order. The store may still deliver. */
  getClosedDays(): Date[] {
    return this.getHoursOfNextDays('pick_up').flatMap(({ closed, opening }) =>
      closed ? opening : [],
    )
  }

  getOpenDays(type: OfferType): Date[] {
    return this.getHoursOfNextDays(type).flatMap(({ closed, opening }) =>
      closed ? [] : startOfDay(opening),
    )
  }

  /** The chosen day and time as one date. A missing day is today, and a missing time is the current time. */
  toMoment({ date = new Date(), time = new Date() }: DateTimeChoice = {}): Date {
    const moment = toDate(date)
    const isWord = typeof time === 'string' && /now|closed/i.test(time)
    const clock = isWord ? new Date() : toDate(time)
    moment.setHours(clock.getHours(), clock.getMinutes())
    return moment
  }

  isOpen(choice: DateTimeChoice, type: OfferType): boolean {
    const moment = this.toMoment(choice)
    // Yesterday's hours can end after midnight.
    const days = [addDays(moment, -1), moment].map(day => this.getDayHours(day, type))
    return days.some(
      ({ closed, opening, closing }) => !closed && moment >= opening && moment < closing,
    )
  }

  /** Whether the store has hours for this type of order, and none at the given time. */
  isClosedAt(time: Date, type: OfferType): boolean {
    return this.getOpenDays(type).length > 0 && !this.isOpen({ date: time, time }, type)
  }

  isOpenNow(type: OfferType = 'pick_up'): boolean {
    return this.isOpen({}, type)
  }

  /** The hours of one day that are left to choose. Today's begin with "Now" if the store is open. */
  getFutureWorkHours(choice: DateTimeChoice, type: OfferType): HourChoice[] {
    const now = new Date()
    const day = this.toMoment(choice)
    const isToday = isSameDay(day, now)
    const { closed, opening, closing } = this.getDayHours(day, type)
    const hours: HourChoice[] = isToday && this.isOpenNow(type) ? ['Now'] : []
    // Yesterday's hours can end after midnight. So the store can be open now, although today has no hours.
    if (closed) return hours.length ? hours : ['Closed']
    for (let hour = startOfHour(opening); hour <= closing; hour = addHours(hour, 1))
      if (!isToday || hour > now) hours.push(hour)
    // The hour in which the store closes is too late for an order. During that hour, so is "Now".
    hours.pop()
    return hours.length ? hours : ['Closed']
  }

  /** For each of the next seven days, the hours left to choose. Days without such hours are left out. */
  getOpenSchedule(type: OfferType): HourChoice[][] {
    return this.getOpenDays(type)
      .map(day => this.getFutureWorkHours({ date: day, time: day }, type))
      .filter(([first]) => first !== 'Closed')
  }

  /** The store's next opening after the given moment, or after now. */
  getNextOpenTime(
    choice?: DateTimeChoice,
    type: HoursKind = 'pick_up',
  ): { date: Date; time: Date } | undefined {
    const start = this.toMoment(choice)
    // Eight days: a store that opens once a week may have opened today, and opens again in seven days.
    const days = [...DAYS_AHEAD, 7].map(ahead => this.getDayHours(addDays(start, ahead), type))
    const next = days.find(({ closed, opening }) => !closed && opening > start)?.opening
    return next && { date: next, time: next }
  }

  /** The next opening as a text: "9:00", or "Friday, 9:00" if that is more than a day from now. */
  getNextOpenTimeString(next = this.getNextOpenTime()?.date): string | undefined {
    if (!next) return undefined
    const time = `${next.getHours()}:${String(next.getMinutes()).padStart(2, '0')}`
    const isSoon = Math.abs(+next - Date.now()) < 24 * 3_600_000
    return isSoon ? time : `${next.toLocaleDateString('en-US', { weekday: 'long' })}, ${time}`
  }
}

const hoursByRecord = new WeakMap<object, StoreHours>()

export function getStoreHours(merchant: Partial<MerchantRecord>): StoreHours {
  const hours = hoursByRecord.get(merchant) ?? new StoreHours(merchant)
  hoursByRecord.set(merchant, hours)
  return hours
}

const toDate = (time: Date | string) =>
  typeof time === 'string' ? parseLocalTime(time) : new Date(time)

function minutesSinceMidnight(time?: string | null): number | undefined {
  const [, hours, minutes] = /^(\d{1,2}):(\d{2})/.exec(time ?? '') ?? []
  return hours === undefined ? undefined : Number(hours) * 60 + Number(minutes)
}
