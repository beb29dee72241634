/**
 * Whether a value is missing, or an empty text, list or record. Careful: numbers and booleans always count as
 * blank, even 12 and true. A list that contains an empty list isn't blank: see `isObjectBlank`.
 */
export function isBlank(value: unknown): boolean {
  if (typeof value === 'function') return false
  if (typeof value !== 'object' || value === null) return typeof value !== 'string' || value === ''
  const { length } = value as { length?: unknown }
  return !(typeof length === 'number' ? length : Object.values(value).some(Boolean))
}

/** The opposite of `isBlank`. */
export function isPresent(value: unknown): boolean {
  return !isBlank(value)
}
