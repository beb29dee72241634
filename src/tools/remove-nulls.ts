/**
 * Changes null fields to undefined, and removes null entries from lists. Returns the number of removed
 * entries. The undefined fields stay, to empty the same fields of an older record when both are merged.
 */
export function removeNulls(value: unknown): number {
  if (typeof value !== 'object' || value === null) return 0
  let removed = 0
  if (Array.isArray(value)) {
    const entries = value.filter(entry => entry !== null)
    for (const entry of entries) removed += removeNulls(entry)
    removed += value.length - entries.length
    if (entries.length < value.length) Object.assign(value, entries).length = entries.length
    return removed
  }
  const fields = value as Record<string, unknown>
  for (const name in fields) {
    if (fields[name] === null) fields[name] = undefined
    else removed += removeNulls(fields[name])
  }
  return removed
}

/**
 * A copy of a record without its null and undefined fields, for comparing records. An empty field is
 * undefined in our records, but null in records that merchants' scripts have loaded.
 */
export function copyFilledFields(record: object | undefined): object {
  return JSON.parse(JSON.stringify(record ?? {}, (_, value) => value ?? undefined))
}
