/**
 * Whether a value has nothing to show or to send. Only texts, lists and records can hold
 * something: numbers and truth values are blank, whatever they are. A list or record inside counts as
 * something even when it is empty itself.
 */
export function isBlank(value: unknown): boolean {
  if (typeof value === 'function') return false
  if (typeof value !== 'object' || value === null) return typeof value !== 'string' || value === ''
  const { length } = value as { length?: unknown }
  return !(typeof length === 'number' ? length : Object.values(value).some(Boolean))
}

export function isPresent(value: unknown): boolean {
  return !isBlank(value)
}
