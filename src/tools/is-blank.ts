/**
 * Whether a value is missing, or an empty text, list or record. A record is also empty if all its fields are:
 * `{ name: '' }`. Careful: numbers and booleans always count as blank, even 12 and true.
 */
export function isBlank(value: unknown): boolean {
  if (typeof value === 'function') return false
  if (typeof value !== 'object' || value === null) return typeof value !== 'string' || value === ''
  const { length } = value as { length?: unknown }
  return !(typeof length === 'number' ? length : Object.values(value).some(Boolean))
}

/** Whether a value is a text, list or record with content. Careful: false for all numbers and booleans. */
export function isPresent(value: unknown): boolean {
  return !isBlank(value)
}
