import { addDays, addHours, isAfter, isBefore, isSameDay, startOfDay, startOfHour } from 'date-fns'
import type { MerchantRecord, Weekday, WeekHours } from '../client/records/merchant'
import type { OfferType } from '../client/records/search'
import { readLocalTime } from '../tools/local-time'

type Kind = 'pick_up' | 'delivery'

/** When a store is open on one day. Past midnight it still is that day's evening. */
export interface DayHours {
  opening: Date
  closing: Date
  closed: boolean
}

/** A day, and a time on it: a word like "Now" or "Closed" stands for the time that it is. */
export interface DateTimeChoice {
  date?: Date | string
  time?: Date | string
}

const WEEKDAYS: readonly Weekday[] = ['sun', 'mon', 'tue', 'wed', 'thu', 'fri', 'sat']
const WEEK = [0, 1, 2, 3, 4, 5, 6]

/** When a store can be bought from, on the clock of whoever asks. The week begins today, always. */
export class StoreHours {
  readonly original_data: Record<Kind, WeekHours | undefined>

  constructor({ business_hours, delivery_hours }: Partial<MerchantRecord>) {
    this.original_data = { pick_up: business_hours, delivery: delivery_hours }
  }

  storeHoursFor(kind: string): WeekHours | undefined {
    return this.original_data[kind as Kind]
  }

  /** A day that the store says nothing readable about is closed. */
  on(day: Date, type: OfferType | undefined): DayHours {
    const kind = type === undefined || type === 'pick_up' ? 'pick_up' : 'delivery'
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

  private week(type: OfferType | undefined): DayHours[] {
    return WEEK.map(days => this.on(addDays(new Date(), days), type))
  }

  hasStoreHours(): boolean {
    return [...this.week('pick_up'), ...this.week('delivery')].some(({ closed }) => !closed)
  }

  hasNoStoreHours(): boolean {
    return !this.hasStoreHours()
  }

  toMoment({ date = new Date(), time = new Date() }: DateTimeChoice = {}): Date {
    const isWord = typeof time === 'string' && /now|closed/i.test(time)
    const clock = isWord ? new Date() : momentOf(time)
    const moment = momentOf(date)
    moment.setHours(clock.getHours(), clock.getMinutes())
    return moment
  }

  getClosedDays(): Date[] {
    return this.week('pick_up').flatMap(({ closed, opening }) => (closed ? opening : []))
  }

  getOpenDays(type: OfferType): Date[] {
    return this.week(type).flatMap(({ closed, opening }) => (closed ? [] : startOfDay(opening)))
  }

  isOpen(choice: DateTimeChoice, type: OfferType): boolean {
    const moment = this.toMoment(choice)
    const evenings = [addDays(moment, -1), moment].map(day => this.on(day, type))
    return evenings.some(
      ({ closed, opening, closing }) => !closed && moment >= opening && moment < closing,
    )
  }

  isOpenNow(type: OfferType = 'pick_up'): boolean {
    return this.isOpen({}, type)
  }

  /** From which hours of a day an order can be chosen; "Now" comes first while the store is open. */
  getFutureWorkHours(choice: DateTimeChoice, type: OfferType): (Date | 'Now' | 'Closed')[] {
    const now = new Date()
    const moment = this.toMoment(choice)
    const { closed, opening, closing } = this.on(moment, type)
    const isToday = isSameDay(moment, now)
    const hours: (Date | 'Now')[] = isToday && this.isOpenNow(type) ? ['Now'] : []
    // After midnight it may still be yesterday's evening.
    if (closed) return hours.length ? hours : ['Closed']
    for (let hour = startOfHour(opening); hour <= closing; hour = addHours(hour, 1))
      if (!isToday || isAfter(hour, now)) hours.push(hour)
    // Nobody can begin with the closing hour.
    hours.pop()
    return hours.length ? hours : ['Closed']
  }

  getOpenSchedule(type: OfferType): (Date | 'Now' | 'Closed')[][] {
    const now = new Date()
    return this.getOpenDays(type)
      .map(day => this.getFutureWorkHours({ date: day, time: day }, type))
      .filter(([first]) => first !== 'Closed')
      .map(hours => hours.filter(hour => typeof hour === 'string' || !isBefore(hour, now)))
  }

  getNextOpenTime(choice?: DateTimeChoice, type?: Kind): { date: Date; time: Date } | undefined {
    const start = this.toMoment(choice)
    for (const days of [...WEEK, 7]) {
      const { closed, opening } = this.on(addDays(start, days), type)
      if (!closed && opening > start) return { date: opening, time: opening }
    }
  }

  /** "9:00", or with its day when that is not within a day from now. */
  getNextOpenTimeString(date = this.getNextOpenTime()?.date): string | undefined {
    if (!date) return undefined
    const time = `${date.getHours()}:${String(date.getMinutes()).padStart(2, '0')}`
    const isSoon = Math.abs(+date - Date.now()) < 24 * 3_600_000
    return isSoon ? time : `${date.toLocaleDateString('en-US', { weekday: 'long' })}, ${time}`
  }
}

const known = new WeakMap<object, StoreHours>()

/** The hours of a store's record, which stays as it is. */
export function hoursOf(merchant: Partial<MerchantRecord>): StoreHours {
  const hours = known.get(merchant) ?? new StoreHours(merchant)
  known.set(merchant, hours)
  return hours
}

function momentOf(time: Date | string): Date {
  return typeof time === 'string' ? readLocalTime(time) : new Date(time)
}

function minutesOf(time?: string | null): number | undefined {
  const [, hours, minutes] = /^(\d{1,2}):(\d{2})/.exec(time ?? '') ?? []
  return hours === undefined ? undefined : Number(hours) * 60 + Number(minutes)
}
