type Fields = Record<string, unknown>

/**
 * Adds the empty fields that a real backend sends: it writes every field of a record, with null for
 * a missing value. Which fields a record lacks shows by comparison with the other records of its list
 * and with the examples in `known`. With `{ merchant: stores }`, each record in a field `merchant`
 * gets all fields that any of these stores has.
 */
export function addEmptyFields<Answer extends object>(
  answer: Answer | undefined,
  known: Record<string, object[]>,
) {
  const fill = (records: Fields[], examples: Fields[] = []) => {
    const names = new Set([...records, ...examples].flatMap(record => Object.keys(record)))
    for (const name of names) {
      for (const record of records) record[name] ??= null
      const inside = (list: Fields[]) => list.flatMap(record => record[name]).filter(isRecord)
      fill(inside(records), [...inside(examples), ...((known[name] as Fields[]) ?? [])])
    }
  }
  if (answer) fill([answer as Fields])
  return answer
}

function isRecord(value: unknown): value is Fields {
  return typeof value === 'object' && value !== null && !Array.isArray(value)
}
