/** Whether two values say the same. Records and lists are compared by what is in them. */
export function sameContent(a: unknown, b: unknown): boolean {
  if (Object.is(a, b)) return true
  if (!isPlain(a) || !isPlain(b) || Array.isArray(a) !== Array.isArray(b)) return false
  const names = Object.keys(a)
  if (names.length !== Object.keys(b).length) return false
  for (const name of names) {
    // The short way first: hundreds of products may be compared at each redraw.
    if (a[name] === b[name] && a[name] !== undefined) continue
    if (!(name in b) || !sameContent(a[name], b[name])) return false
  }
  return true
}

/** A copy with nothing shared; what is no plain data, like a date or a function, is taken over. */
export function deepCopy(value: unknown): unknown {
  if (!isPlain(value)) return value
  if (Array.isArray(value)) return value.map(deepCopy)
  const copy = { ...value }
  for (const name in copy) copy[name] = deepCopy(copy[name])
  return copy
}

export function isRecord(value: unknown): value is Record<string, unknown> {
  return isPlain(value) && !Array.isArray(value)
}

/** Records and lists, also those of another window; nothing that has methods of its own. */
function isPlain(value: unknown): value is Record<string, unknown> {
  if (typeof value !== 'object' || value === null) return false
  const kind = Object.getPrototypeOf(value)
  return Array.isArray(value) || kind === null || Object.getPrototypeOf(kind) === null
}
