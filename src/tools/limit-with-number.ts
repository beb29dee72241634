/** The first entries of a list (the last ones for a negative limit), then "(3)" for the others. */
export function limitWithNumber<T>(
  list?: readonly T[] | null,
  limit?: number,
): readonly (T | string)[] {
  if (!list) return []
  const shown = limit !== undefined && limit < 0 ? list.slice(limit) : list.slice(0, limit)
  const others = list.length - shown.length
  return others ? [...shown, `(${others})`] : shown
}
