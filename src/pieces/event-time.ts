import { isSameDay, isValid } from 'date-fns'
import type { EventRecord } from '../client/records/event'
import { formatTime } from '../tools/format-time'
import { timeZoneCode } from '../tools/time-zone-code'

type EventTimes = Pick<EventRecord, 'start_time' | 'end_time' | 'all_day'>

/**
 * Writes an event's date: "Thursday, Jan 8, 2026 EST". With `isTime`, writes its hours: "6:00 - 9:00 PM EST".
 * Returns undefined if a time is invalid or the end is before the start.
 */
export function eventTime(event: EventTimes, isTime = false): string | undefined {
  if (!event.start_time) return ''
  const span = eventSpan(event)
  if (!span) return undefined
  if (isTime && event.all_day) return 'All Day'
  const { start, end } = span
  const text = isTime ? timeRange(start, end) : dateRange(start, end)
  return `${text} ${timeZoneCode(start)}`
}

/** Start and end of an event. An event without an end time ends when it starts. */
export function eventSpan({ start_time, end_time }: EventTimes) {
  const start = new Date(start_time ?? '')
  const end = end_time ? new Date(end_time) : start
  return isValid(start) && end >= start ? { start, end } : undefined
}

/** Whether an event ends on the day on which it starts, in the shopper's time zone. */
export function isOneDay(event: EventTimes): boolean {
  const span = eventSpan(event)
  return Boolean(span && isSameDay(span.start, span.end))
}

function timeRange(start: Date, end: Date) {
  const endText = formatTime(end, 'h:mm a')
  if (+start === +end) return endText
  // "AM" or "PM" shows only once if it is the same for both times: "6:00 - 9:00 PM".
  const isSameHalfOfDay = formatTime(start, 'a') === formatTime(end, 'a')
  return `${formatTime(start, isSameHalfOfDay ? 'h:mm' : 'h:mm a')} - ${endText}`
}

function dateRange(start: Date, end: Date) {
  if (isSameDay(start, end)) return formatTime(start, 'EEEE, MMM d, yyyy')
  return [start, end].map(time => formatTime(time, `EEE, MMM d, ${hourFormat(time)}`)).join(' - ')
}

function hourFormat(time: Date) {
  return time.getMinutes() ? 'h:mm a' : 'h a'
}
