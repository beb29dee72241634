/*
 * Times on a store's own clock, like those of its delivery windows. They are sent without a time zone and
 * never converted: 18:00 stays 18:00, whatever the time zone of the shopper's device.
 */

/** Writes a `Date` that is 18:00 on the shopper's device as "2027-01-01T18:00:00". */
export function formatLocalTime(time: Date): string {
  const zone = time.getTimezoneOffset() * 60_000
  return new Date(time.getTime() - zone).toISOString().slice(0, 19)
}

/** Reads "2027-01-01T18:00:00" as a `Date` that is 18:00 on the shopper's device. */
export function parseLocalTime(text: string): Date {
  // JavaScript reads a date without a time as midnight in UTC, when America still has the day before.
  const [day, time = '00:00:00'] = text.split('T')
  return new Date(`${day}T${time.slice(0, 8)}`)
}
