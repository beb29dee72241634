/**
 * Whether a value has nothing to show or to send. Only texts, lists and records can hold
 * something: numbers and truth values are blank, whatever they are. With `oneLevel` a list or
 * record inside counts as something even when it is empty itself.
 */
export function isObjectBlank(value: unknown, oneLevel = false): boolean {
  if (typeof value === 'function') return false
  if (typeof value !== 'object' || value === null) return typeof value !== 'string' || value === ''
  if (oneLevel && 'length' in value && typeof value.length === 'number') return value.length === 0
  return !(oneLevel ? Object.values(value) : leaves(value)).some(Boolean)
}

export function isBlank(value: unknown): boolean {
  return isObjectBlank(value, true)
}

export function isPresent(value: unknown): boolean {
  return !isBlank(value)
}

function leaves(value: unknown): unknown[] {
  return typeof value === 'object' && value !== null
    ? Object.values(value).flatMap(leaves)
    : [value]
}
