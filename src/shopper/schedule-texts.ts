import { format, isValid } from 'date-fns'

export interface ScheduleWindow {
  start?: Date | string | null
  end?: Date | string | null
}

/** "5 PM - 6 PM". What is no time is closed; what has no end shows nothing. */
export function scheduleTime(entry?: ScheduleWindow | string | null): string {
  if (!entry) return ''
  if (typeof entry === 'string') return entry
  if (!entry.start || !entry.end) return ''
  const ends = [entry.start, entry.end].map(time => new Date(time))
  return ends.every(isValid) ? ends.map(time => format(time, 'h a')).join(' - ') : 'Closed'
}
