/** Whether two values are equal. Records and lists are compared by their content. */
export function sameContent(a: unknown, b: unknown): boolean {
  if (Object.is(a, b)) return true
  if (!isListOrRecord(a) || !isListOrRecord(b) || Array.isArray(a) !== Array.isArray(b))
    return false
  const names = Object.keys(a)
  if (names.length !== Object.keys(b).length) return false
  for (const name of names) {
    // This quick comparison comes first, because each redraw may compare hundreds of products.
    if (a[name] === b[name] && a[name] !== undefined) continue
    if (!(name in b) || !sameContent(a[name], b[name])) return false
  }
  return true
}

/** Copies a value with all records and lists in it. Other objects, like dates, are shared with the copy. */
export function deepCopy(value: unknown): unknown {
  if (!isListOrRecord(value)) return value
  if (Array.isArray(value)) return value.map(deepCopy)
  const copy = { ...value }
  for (const name in copy) copy[name] = deepCopy(copy[name])
  return copy
}

export function isRecord(value: unknown): value is Record<string, unknown> {
  return isListOrRecord(value) && !Array.isArray(value)
}

/** Whether a value is a list or a plain record, also from another window. Instances of classes are neither. */
function isListOrRecord(value: unknown): value is Record<string, unknown> {
  if (typeof value !== 'object' || value === null) return false
  const prototype = Object.getPrototypeOf(value)
  return Array.isArray(value) || prototype === null || Object.getPrototypeOf(prototype) === null
}
