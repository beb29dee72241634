/**
 * The first entries of a list (the last ones for a negative limit), then how many it has left out:
 * "(3)". Anything but a list, and a list without a limit, stays as it is.
 */
export function limitWithNumber<Entry>(list: readonly Entry[], limit?: number) {
  const count = Number(limit)
  if (!Array.isArray(list) || Number.isNaN(count)) return list
  const shown = count < 0 ? list.slice(count) : list.slice(0, count)
  const others = list.length - shown.length
  return others ? [...shown, `(${others})`] : shown
}
