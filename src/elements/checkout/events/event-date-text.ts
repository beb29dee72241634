import type { EventRecord } from '../../../client/records/event'
import { eventSpan, isOneDay } from '../../../pieces/event-time'
import { formatTime } from '../../../tools/format-time'
import { timeZoneCode } from '../../../tools/time-zone-code'

const DAY_FORMAT = 'EEE, MMM, dd'

/** The day of an event, or its start and end if these are on different days. */
export function eventDateText(event: EventRecord): string {
  const span = eventSpan(event)
  if (!span) return ''
  const { start, end } = span
  const lastDay = formatTime(end, `${DAY_FORMAT}, yyyy`)
  if (isOneDay(event)) return lastDay
  return `${formatTime(start, DAY_FORMAT)} ${hourText(start)} - ${lastDay} ${hourText(end)} ${timeZoneCode(start)}`
}

/** The hours of an event that starts and ends on the same day. Empty for other events. */
export function eventHoursText(event: EventRecord): string {
  const span = eventSpan(event)
  if (!span || !isOneDay(event)) return ''
  if (event.all_day) return 'All Day'
  const times = [span.start, span.end].map(time => formatTime(time, 'h:mm a'))
  return `${[...new Set(times)].join(' - ')} ${timeZoneCode(span.start)}`
}

function hourText(time: Date) {
  return formatTime(time, time.getMinutes() ? 'h:mma' : 'ha')
}
