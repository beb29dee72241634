import { addDays } from 'date-fns'
import type { OfferedTime, TimeWindow } from '../../client/records/order'
import { formatTime } from '../../tools/format-time'
import { formatLocalTime, parseLocalTime } from '../../tools/local-time'

// Times like "2027-01-01T17:00:00" are in the store's time zone. They are never converted to the time zone of
// the shopper's device.

type Time = TimeWindow['start'] | null | undefined

export interface ScheduleDay {
  /** Like "Tomorrow, March 6th". */
  title: string
  /** Like "Tomorrow, Mar 6th". */
  shortTitle: string
  windows: { text: string; window: TimeWindow }[]
}

/** Leaves out time windows without a readable time. */
export function groupByDay(offered: readonly OfferedTime[]): ScheduleDay[] {
  const days = new Map<string, ScheduleDay>()
  const today = getStoresToday(offered)
  for (const offer of offered) {
    const window = toTimeWindow(offer)
    if (!window) continue
    const date = toDateText(window.start) ?? today
    const day = days.get(date) ?? {
      title: formatDay(date, today, 'MMMM'),
      shortTitle: formatDay(date, today, 'MMM'),
      windows: [],
    }
    day.windows.push({ text: scheduleTime(offer), window })
    days.set(date, day)
  }
  return [...days].sort(([a], [b]) => (a < b ? -1 : 1)).map(([, day]) => day)
}

function toTimeWindow(offer: OfferedTime): TimeWindow | undefined {
  if (offer === 'Now') return { start: 'Now' }
  const [start, end] = [toLocalTimeText(offer?.start), toLocalTimeText(offer?.end)]
  return start && end ? { start, end } : undefined
}

export function getOneHourWindow(start: Date): TimeWindow {
  const end = new Date(start)
  end.setHours(start.getHours() + 1)
  return { start: formatLocalTime(start), end: formatLocalTime(end) }
}

export function hasSameStart(a: Partial<TimeWindow> = {}, b: Partial<TimeWindow> = {}): boolean {
  return startOf(a) !== undefined && startOf(a) === startOf(b)
}

function startOf({ start }: Partial<TimeWindow>) {
  return start === 'Now' ? start : toLocalTimeText(start)
}

/**
 * Formats a time window as "5 PM - 6 PM". Returns an empty text if the start or the end is missing, and
 * "Closed" if the start or the end isn't a time.
 */
export function scheduleTime(entry?: { start?: Time; end?: Time } | string | null): string {
  if (!entry) return ''
  if (typeof entry === 'string') return entry
  if (!entry.start || !entry.end) return ''
  const times = [entry.start, entry.end].map(toLocalTimeText)
  return times.every(Boolean) ? times.map(time => formatHour(time!)).join(' - ') : 'Closed'
}

/** When an order is due, as two texts: "3/6/27" and "5 PM - 6 PM". */
export function dueDateAndTime(isForNow: boolean, window: Partial<TimeWindow> = {}) {
  if (isForNow) return { date: 'Now', time: '' }
  const start = toLocalTimeText(window.start)
  return { date: start ? formatTime(noonOf(start), 'M/d/yy') : '', time: scheduleTime(window) }
}

/** A time like "2027-01-01T17:00:00", without the time zone that the store may have added. */
function toLocalTimeText(time: Time): string | undefined {
  const text = time instanceof Date ? formatLocalTime(time) : (time ?? '')
  return /^\d{4}-\d\d-\d\dT\d\d:\d\d:\d\d/.exec(text)?.[0]
}

/** Formats "2027-01-01T17:30:00" as "5:30 PM". */
function formatHour(localTime: string): string {
  const [hour, minutes] = localTime.slice(11).split(':')
  const minutesText = minutes === '00' ? '' : `:${minutes}`
  return `${Number(hour) % 12 || 12}${minutesText} ${Number(hour) < 12 ? 'AM' : 'PM'}`
}

function toDateText(time: Time): string | undefined {
  return toLocalTimeText(time)?.slice(0, 10)
}

/**
 * Today's date at the store. On a device that is ahead of the store, tomorrow may have begun. But the store
 * offers no times of days that are over.
 */
function getStoresToday(offered: readonly OfferedTime[]): string {
  const dates = offered.map(offer => toDateText(toTimeWindow(offer)?.start))
  // `sort` puts the missing date of "Now" last.
  return [toDateText(new Date()), ...dates].sort()[0]!
}

function formatDay(date: string, today: string, month: string): string {
  const nearDay = ['Today', 'Tomorrow'].find(
    (_, days) => toDateText(addDays(noonOf(today), days)) === date,
  )
  const day = formatTime(noonOf(date), `${month} do`)
  return `${nearDay ?? formatTime(noonOf(date), 'EEEE')}, ${day}`
}

/** Noon exists on every day. Midnight doesn't, where daylight saving time begins at midnight. */
function noonOf(date: string): Date {
  return parseLocalTime(`${date.slice(0, 10)}T12:00:00`)
}
