/**
 * Whether a value has nothing to show or to send. Only texts, lists and records can hold
 * something: numbers and truth values are blank, whatever they are. With `oneLevel` a list or
 * record inside counts as something even when it is empty itself.
 */
export function isObjectBlank(value: unknown, oneLevel = false): boolean {
  return oneLevel ? isBlank(value) : hasNone(value, leaves)
}

/** The same with `oneLevel`. */
export function isBlank(value: unknown): boolean {
  return hasNone(value, (record: { length?: unknown }) =>
    typeof record.length === 'number' ? [record.length] : Object.values(record),
  )
}

export function isPresent(value: unknown): boolean {
  return !isBlank(value)
}

function hasNone(value: unknown, partsOf: (record: object) => unknown[]) {
  if (typeof value === 'function') return false
  if (typeof value !== 'object' || value === null) return typeof value !== 'string' || value === ''
  return !partsOf(value).some(Boolean)
}

function leaves(value: unknown): unknown[] {
  return typeof value === 'object' && value !== null
    ? Object.values(value).flatMap(leaves)
    : [value]
}
