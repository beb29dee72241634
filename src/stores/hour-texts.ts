import type { Weekday, WeekHours } from '../client/records/merchant'

/**
 * Formats a time of day, not a date: "13:30" becomes "1:30 pm". Other texts stay as they are. With
 * `isClosedIfNull`, null becomes "Closed" or, for the type "delivery", "No delivery".
 */
export function convertDate(time?: string | null, isClosedIfNull = false, type?: string) {
  if (time === null && isClosedIfNull) return type === 'delivery' ? 'No delivery' : 'Closed'
  const [, hour, minutes] = /^(\d{1,2}):(.+)$/.exec(time ?? '') ?? []
  if (hour === undefined) return time ?? undefined
  return `${Number(hour) % 12 || 12}:${minutes} ${Number(hour) < 12 ? 'am' : 'pm'}`
}

export type DayHoursRecord = NonNullable<WeekHours[keyof WeekHours]>

/** Today's weekday, as stores' records have it, like "wed". */
export function today(): Weekday {
  const name = new Date().toLocaleDateString('en-US', { weekday: 'short' })
  return name.toLowerCase() as Weekday
}

export function todaysHours(week: WeekHours | undefined): DayHoursRecord | undefined {
  return week?.[today()] ?? undefined
}

/** The hours of one day, like "10:00 am - 4:00 pm", or "Closed". */
export function hoursText({ opening, closing }: Pick<DayHoursRecord, 'opening' | 'closing'> = {}) {
  const times = [convertDate(opening), convertDate(closing)]
  return times.every(Boolean) ? times.join(' - ') : 'Closed'
}
