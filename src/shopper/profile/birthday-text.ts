import { isValid } from 'date-fns'
import { parseLocalTime } from '../../tools/local-time'
import { toText } from '../../tools/to-text'

/**
 * Formats a birthday as "May 4, 1988". Only the date is read, without the time after it: in another time
 * zone, the same moment can be another day.
 */
export function birthdayText(date?: string): string | undefined {
  const day = parseLocalTime(toText(date).slice(0, 10))
  return day && isValid(day) ? day.toLocaleDateString('en-US', { dateStyle: 'medium' }) : undefined
}
