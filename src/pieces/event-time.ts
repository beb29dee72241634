import { format, isValid } from 'date-fns'
import type { EventRecord } from '../client/records/event'
import { textOf } from '../tools/text-of'
import { zoneCode } from '../tools/zone-code'

type EventTimes = Pick<EventRecord, 'start_time' | 'end_time' | 'all_day'>

/** The date line of an event, or its time line. An event whose times make no sense shows none. */
export function eventTime(event: EventTimes, isTime = false): string | undefined {
  if (!event.start_time) return ''
  const start = new Date(event.start_time)
  const end = event.end_time ? new Date(event.end_time) : start
  if (!isValid(start) || !isValid(end) || end < start) return undefined
  if (isTime && event.all_day) return 'All Day'
  const text = isTime ? timeRange(start, end) : dateRange(event, start, end)
  return `${text} ${zoneCode(start)}`
}

/**
 * Whether an event is over on the day it begins, as far as its times are written "03/05/2026 …".
 * Times written in any other way count as several days: their hours are shown with their dates.
 */
export function isOneDay({ start_time, end_time }: EventTimes): boolean {
  const [start, end] = [start_time, end_time || start_time].map(writtenDate)
  return start !== undefined && start === end
}

function writtenDate(text: unknown) {
  const [, month, day, year] = textOf(text).match(/^\s*(\d{1,2})\D+(\d{1,2})\D+(\d{4})/) ?? []
  return year && `${Number(month)}/${Number(day)}/${year}`
}

function timeRange(start: Date, end: Date) {
  const ending = format(end, 'h:mm a')
  if (+start === +end) return ending
  // A half of the day that both share is said once: "6:00 - 9:00 PM".
  const sharesHalf = format(start, 'a') === format(end, 'a')
  return `${format(start, sharesHalf ? 'h:mm' : 'h:mm a')} - ${ending}`
}

function dateRange(event: EventTimes, start: Date, end: Date) {
  if (isOneDay(event)) return format(start, 'EEEE, MMM d, yyyy')
  const ends = +start === +end ? [start] : [start, end]
  return ends.map(time => format(time, `EEE, MMM d, ${hourOf(time)}`)).join(' - ')
}

function hourOf(time: Date) {
  return time.getMinutes() ? 'h:mm a' : 'h a'
}
