import type { Weekday, WeekHours } from '../client/records/merchant'

/** "13:30" as shoppers read it: "1:30 pm". What is no time stays as it is. */
export function convertDate(time?: string | null, hasClosed = false, type?: string) {
  if (time === null && hasClosed) return type === 'delivery' ? 'No delivery' : 'Closed'
  const [, hour, minutes] = /^(\d{1,2}):(.+)$/.exec(time ?? '') ?? []
  if (hour === undefined) return time ?? undefined
  return `${Number(hour) % 12 || 12}:${minutes} ${Number(hour) < 12 ? 'am' : 'pm'}`
}

export type DayRecord = NonNullable<WeekHours[keyof WeekHours]>

/** As stores name their days: "wed". */
export function today(): Weekday {
  const name = new Date().toLocaleDateString('en-US', { weekday: 'short' })
  return name.toLowerCase() as Weekday
}

export function todaysHours(week: WeekHours | undefined): DayRecord | undefined {
  return week?.[today()] ?? undefined
}

/** "10:00 am - 4:00 pm", or "Closed". */
export function hoursText({ opening, closing }: Pick<DayRecord, 'opening' | 'closing'> = {}) {
  const ends = [convertDate(opening), convertDate(closing)]
  return ends.every(Boolean) ? ends.join(' - ') : 'Closed'
}
