/** Whether two values say the same. Records and lists are compared by what is in them. */
export function sameContent(a: unknown, b: unknown): boolean {
  if (Object.is(a, b)) return true
  if (!isPlain(a) || !isPlain(b) || Array.isArray(a) !== Array.isArray(b)) return false
  const names = Object.keys(a)
  return (
    names.length === Object.keys(b).length &&
    names.every(name => name in b && sameContent(a[name], b[name]))
  )
}

/** A copy with nothing shared; what is no plain data, like a date or a function, is taken over. */
export function copyOf(value: unknown): unknown {
  if (!isPlain(value)) return value
  if (Array.isArray(value)) return value.map(copyOf)
  return Object.fromEntries(Object.entries(value).map(([name, part]) => [name, copyOf(part)]))
}

/** Records and lists, also those of another window; nothing that has methods of its own. */
function isPlain(value: unknown): value is Record<string, unknown> {
  if (typeof value !== 'object' || value === null) return false
  const kind = Object.getPrototypeOf(value)
  return Array.isArray(value) || kind === null || Object.getPrototypeOf(kind) === null
}
