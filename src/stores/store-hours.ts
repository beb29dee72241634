import { addDays, addHours, isSameDay, startOfDay, startOfHour } from 'date-fns'
import type { MerchantRecord, Weekday, WeekHours } from '../client/records/merchant'
import type { OfferType } from '../client/records/search'
import { readLocalTime } from '../tools/local-time'

type Kind = 'pick_up' | 'delivery'

/** When a store is open on one day. Past midnight it still is that day's evening. */
interface DayHours {
  opening: Date
  closing: Date
  closed: boolean
}

/** A day and a time on it. A word for the time, like "Now" or "Closed", means the present one. */
export interface DateTimeChoice {
  date?: Date | string
  time?: Date | string
}

/** Hours from which an order can be chosen, or "Closed" alone. */
export type HourChoice = Date | 'Now' | 'Closed'

const WEEKDAYS: readonly Weekday[] = ['sun', 'mon', 'tue', 'wed', 'thu', 'fri', 'sat']
const WEEK = [0, 1, 2, 3, 4, 5, 6]

/** When a store can be bought from, on the clock of whoever asks. The week begins today, always. */
export class StoreHours {
  /** The weeks as the store's record has them. */
  readonly original_data: Record<Kind, WeekHours | undefined>

  constructor({ business_hours, delivery_hours }: Partial<MerchantRecord>) {
    this.original_data = { pick_up: business_hours, delivery: delivery_hours }
  }

  storeHoursFor(kind: string): WeekHours | undefined {
    return this.original_data[kind as Kind]
  }

  /** A day that the store says nothing readable about is closed. */
  hoursOn(day: Date, type: OfferType): DayHours {
    const kind = type === 'pick_up' ? 'pick_up' : 'delivery'
    const hours = this.original_data[kind]?.[WEEKDAYS[day.getDay()]!]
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
    return WEEK.map(days => this.hoursOn(addDays(new Date(), days), type))
  }

  hasStoreHours(): boolean {
    return [...this.week('pick_up'), ...this.week('delivery')].some(({ closed }) => !closed)
  }

  hasNoStoreHours(): boolean {
    return !this.hasStoreHours()
  }

  getClosedDays(): Date[] {
    return this.week('pick_up').flatMap(({ closed, opening }) => (closed ? opening : []))
  }

  getOpenDays(type: OfferType): Date[] {
    return this.week(type).flatMap(({ closed, opening }) => (closed ? [] : startOfDay(opening)))
  }

  toMoment({ date = new Date(), time = new Date() }: DateTimeChoice = {}): Date {
    const moment = momentOf(date)
    const isWord = typeof time === 'string' && /now|closed/i.test(time)
    const clock = isWord ? new Date() : momentOf(time)
    moment.setHours(clock.getHours(), clock.getMinutes())
    return moment
  }

  isOpen(choice: DateTimeChoice, type: OfferType): boolean {
    const moment = this.toMoment(choice)
    // After midnight it still may be yesterday's evening.
    const evenings = [addDays(moment, -1), moment].map(day => this.hoursOn(day, type))
    return evenings.some(
      ({ closed, opening, closing }) => !closed && moment >= opening && moment < closing,
    )
  }

  isOpenNow(type: OfferType = 'pick_up'): boolean {
    return this.isOpen({}, type)
  }

  /** The hours of one day that are still to come, with "Now" before them while the store is open. */
  getFutureWorkHours(choice: DateTimeChoice, type: OfferType): HourChoice[] {
    const now = new Date()
    const day = this.toMoment(choice)
    const isToday = isSameDay(day, now)
    const { closed, opening, closing } = this.hoursOn(day, type)
    const hours: HourChoice[] = isToday && this.isOpenNow(type) ? ['Now'] : []
    // Open on a closed day: yesterday's evening has not ended.
    if (closed) return hours.length ? hours : ['Closed']
    for (let hour = startOfHour(opening); hour <= closing; hour = addHours(hour, 1))
      if (!isToday || hour > now) hours.push(hour)
    // Nobody can begin with the hour in which the store closes.
    hours.pop()
    return hours.length ? hours : ['Closed']
  }

  /** The same for each day of the week on which the store opens. */
  getOpenSchedule(type: OfferType): HourChoice[][] {
    return this.getOpenDays(type)
      .map(day => this.getFutureWorkHours({ date: day, time: day }, type))
      .filter(([first]) => first !== 'Closed')
  }

  /** When the store opens next, as seen from now or from the moment that is given. */
  getNextOpenTime(
    choice?: DateTimeChoice,
    type: Kind = 'pick_up',
  ): { date: Date; time: Date } | undefined {
    const start = this.toMoment(choice)
    // Today's morning may be over, and that of this day in a week be the next one.
    const days = [...WEEK, 7].map(ahead => this.hoursOn(addDays(start, ahead), type))
    const next = days.find(({ closed, opening }) => !closed && opening > start)?.opening
    return next && { date: next, time: next }
  }

  /** "9:00", or "Friday, 9:00" when that is not within a day from now. */
  getNextOpenTimeString(next = this.getNextOpenTime()?.date): string | undefined {
    if (!next) return undefined
    const time = `${next.getHours()}:${String(next.getMinutes()).padStart(2, '0')}`
    const isSoon = Math.abs(+next - Date.now()) < 24 * 3_600_000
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

const momentOf = (time: Date | string) =>
  typeof time === 'string' ? readLocalTime(time) : new Date(time)

function minutesOf(time?: string | null): number | undefined {
  const [, hours, minutes] = /^(\d{1,2}):(\d{2})/.exec(time ?? '') ?? []
  return hours === undefined ? undefined : Number(hours) * 60 + Number(minutes)
}
