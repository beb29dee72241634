/** A list as the backend may have it: an empty one can come as an empty record, or as nothing. */
export function asList<Entry>(list?: readonly Entry[] | null): readonly Entry[] {
  return Array.isArray(list) ? list : []
}
