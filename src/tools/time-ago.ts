const MINUTE = 60
const HOUR = 60 * MINUTE
const DAY = 24 * HOUR
const MONTH = 30.4 * DAY
const YEAR = 365 * DAY

/**
 * The words for a time that is less than `below` seconds ago. If there is a `unit` (its length in seconds),
 * the number of these units comes before the words: "5 minutes".
 */
const PHRASES_BY_AGE: readonly (readonly [below: number, words: string, unit?: number])[] = [
  [45, 'a few seconds'],
  [1.5 * MINUTE, 'a minute'],
  [45 * MINUTE, 'minutes', MINUTE],
  [1.5 * HOUR, 'an hour'],
  [22 * HOUR, 'hours', HOUR],
  [1.5 * DAY, 'a day'],
  [26 * DAY, 'days', DAY],
  [1.5 * MONTH, 'a month'],
  [10.5 * MONTH, 'months', MONTH],
  [1.5 * YEAR, 'a year'],
  [Number.POSITIVE_INFINITY, 'years', YEAR],
]

/**
 * Writes how long ago a time was: "2 hours ago". If the device's clock is slow, the time can still be in the
 * future. This then returns "a few seconds ago".
 */
export function timeAgo(time: Date, now = new Date()): string {
  const seconds = (+now - +time) / 1000
  const [, words, unit] = PHRASES_BY_AGE.find(([below]) => seconds < below) ?? []
  if (!words) return ''
  return `${unit ? `${Math.round(seconds / unit)} ` : ''}${words} ago`
}
