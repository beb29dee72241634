/**
 * For views that have room for a few names. No view uses it now.
 *
 * Shortens a list to its first entries, and adds how many were left out: `['a', 'b', '(3)']`. A negative
 * limit keeps the last entries. Without a limit the list stays as it is, and so does a value that isn't a
 * list.
 */
export function limitWithNumber<Entry>(list: readonly Entry[], limit?: number) {
  const count = Number(limit)
  if (!Array.isArray(list) || Number.isNaN(count)) return list
  const shown = count < 0 ? list.slice(count) : list.slice(0, count)
  const others = list.length - shown.length
  return others ? [...shown, `(${others})`] : shown
}
