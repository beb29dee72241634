const partFormatter = (options: Intl.DateTimeFormatOptions) => (time: Date) =>
  time.toLocaleDateString('en-US', options)
const padded = (number: number) => String(number).padStart(2, '0')
const hour12 = (time: Date) => time.getHours() % 12 || 12

/** For each part of a date format, the function that writes it: for "MMM" it returns "Jan". */
const PART_FORMATTERS: Record<string, (time: Date) => string | number> = {
  EEEE: partFormatter({ weekday: 'long' }),
  EEE: partFormatter({ weekday: 'short' }),
  MMMM: partFormatter({ month: 'long' }),
  MMM: partFormatter({ month: 'short' }),
  M: time => time.getMonth() + 1,
  dd: time => padded(time.getDate()),
  d: time => time.getDate(),
  do: time => ordinal(time.getDate()),
  yyyy: time => time.getFullYear(),
  y: time => time.getFullYear(),
  yy: time => padded(time.getFullYear() % 100),
  hh: time => padded(hour12(time)),
  h: hour12,
  mm: time => padded(time.getMinutes()),
  a: time => (time.getHours() < 12 ? 'AM' : 'PM'),
}

function ordinal(day: number): string {
  const isTeen = day > 10 && day < 14
  return `${day}${['th', 'st', 'nd', 'rd'][isTeen ? 0 : day % 10] ?? 'th'}`
}

/**
 * Writes a time in the device's time zone, in a format like "EEEE, MMM d, yyyy" or "h:mm a". The package
 * date-fns does the same, but adds 5 kB to every page that shows a date.
 */
export function formatTime(time: Date, format: string): string {
  // An unknown part throws, so that a developer notices it at once.
  return format.replace(/do|([a-z])\1*/gi, part => String(PART_FORMATTERS[part]!(time)))
}
