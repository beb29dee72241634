import type { Weekday, WeekHours } from '../client/records/merchant'

/** Converts "13:30" to "1:30 pm". Other texts stay as they are. Null means closed, if `hasClosed` is set. */
export function convertDate(time?: string | null, hasClosed = false, type?: string) {
  if (time === null && hasClosed) return type === 'delivery' ? 'No delivery' : 'Closed'
  const [, hour, minutes] = /^(\d{1,2}):(.+)$/.exec(time ?? '') ?? []
  if (hour === undefined) return time ?? undefined
  return `${Number(hour) % 12 || 12}:${minutes} ${Number(hour) < 12 ? 'am' : 'pm'}`
}

export type DayHoursRecord = NonNullable<WeekHours[keyof WeekHours]>

/** Today's name in a store's record, like "wed". */
export function today(): Weekday {
  const name = new Date().toLocaleDateString('en-US', { weekday: 'short' })
  return name.toLowerCase() as Weekday
}

export function todaysHours(week: WeekHours | undefined): DayHoursRecord | undefined {
  return week?.[today()] ?? undefined
}

/** Like "10:00 am - 4:00 pm", or "Closed". */
export function hoursText({ opening, closing }: Pick<DayHoursRecord, 'opening' | 'closing'> = {}) {
  const times = [convertDate(opening), convertDate(closing)]
  return times.every(Boolean) ? times.join(' - ') : 'Closed'
}
