/**
 * Shortens a list to its first entries, followed by the number of the others: `['a', 'b', '(3)']`. A
 * negative limit keeps the last entries. Other values, and a list without a limit, stay as they are.
 */
export function limitWithNumber<Entry>(list: readonly Entry[], limit?: number) {
  const count = Number(limit)
  if (!Array.isArray(list) || Number.isNaN(count)) return list
  const shown = count < 0 ? list.slice(count) : list.slice(0, count)
  const others = list.length - shown.length
  return others ? [...shown, `(${others})`] : shown
}
