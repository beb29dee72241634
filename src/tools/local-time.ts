/**
 * Order windows are times on the store's own clock: date and time without a zone. They are read
 * and written as they stand, so that 18:00 stays 18:00 wherever the shopper's device thinks it is.
 */
export function writeLocalTime(time: Date): string {
  const zone = time.getTimezoneOffset() * 60_000
  return new Date(time.getTime() - zone).toISOString().slice(0, 19)
}

export function readLocalTime(text: string): Date {
  // A date without a time would be taken for one in UTC, which is the day before in America.
  const [day, time = '00:00:00'] = text.split('T')
  return new Date(`${day}T${time.slice(0, 8)}`)
}
