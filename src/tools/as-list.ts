/** Reads a list of the backend, which may send an empty list as an empty record, or leave it out. */
export function asList<Entry>(list?: readonly Entry[] | null): readonly Entry[] {
  return Array.isArray(list) ? list : []
}
