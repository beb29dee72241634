import { isSameDay, isValid } from 'date-fns'
import type { EventRecord } from '../client/records/event'
import { formatTime } from '../tools/format-time'
import { zoneCode } from '../tools/zone-code'

type EventTimes = Pick<EventRecord, 'start_time' | 'end_time' | 'all_day'>

/** The date line of an event, or its time line. An event whose times make no sense shows none. */
export function eventTime(event: EventTimes, isTime = false): string | undefined {
  if (!event.start_time) return ''
  const span = eventSpan(event)
  if (!span) return undefined
  if (isTime && event.all_day) return 'All Day'
  const { start, end } = span
  const text = isTime ? timeRange(start, end) : dateRange(start, end)
  return `${text} ${zoneCode(start)}`
}

/** From when to when. One that says no end is over as it begins. */
export function eventSpan({ start_time, end_time }: EventTimes) {
  const start = new Date(start_time ?? '')
  const end = end_time ? new Date(end_time) : start
  return isValid(start) && end >= start ? { start, end } : undefined
}

/** Whether an event is over on the day it begins, where the shopper is. */
export function isOneDay(event: EventTimes): boolean {
  const span = eventSpan(event)
  return Boolean(span && isSameDay(span.start, span.end))
}

function timeRange(start: Date, end: Date) {
  const ending = formatTime(end, 'h:mm a')
  if (+start === +end) return ending
  // A half of the day that both share is said once: "6:00 - 9:00 PM".
  const sharesHalf = formatTime(start, 'a') === formatTime(end, 'a')
  return `${formatTime(start, sharesHalf ? 'h:mm' : 'h:mm a')} - ${ending}`
}

function dateRange(start: Date, end: Date) {
  if (isSameDay(start, end)) return formatTime(start, 'EEEE, MMM d, yyyy')
  return [start, end].map(time => formatTime(time, `EEE, MMM d, ${hourOf(time)}`)).join(' - ')
}

function hourOf(time: Date) {
  return time.getMinutes() ? 'h:mm a' : 'h a'
}
