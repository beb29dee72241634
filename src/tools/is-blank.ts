/**
 * Whether a value is missing, or an empty text, list or record. A record with only falsy fields is blank, too:
 * `{ name: '' }`. Careful: numbers and booleans themselves always count as blank, even 12 and true.
 */
export function isBlank(value: unknown): boolean {
  if (typeof value === 'function') return false
  if (typeof value !== 'object' || value === null) return typeof value !== 'string' || value === ''
  const { length } = value as { length?: unknown }
  return !(typeof length === 'number' ? length : Object.values(value).some(Boolean))
}

/** The opposite of `isBlank`. Careful: false for all numbers and booleans. */
export function isPresent(value: unknown): boolean {
  return !isBlank(value)
}
