type JsonRecord = Record<string, unknown>

/**
 * Adds the fields that a record lacks to the given answer, with the value null: the real backend sends
 * every field of a record. A record gets all fields that another record of its list has. With the
 * examples `{ merchant: stores }`, a record in a field `merchant` also gets the fields of these stores.
 */
export function addEmptyFields<Answer extends object>(
  answer: Answer | undefined,
  examplesByField: Record<string, object[]>,
) {
  const fill = (records: JsonRecord[], examples: JsonRecord[] = []) => {
    const names = new Set([...records, ...examples].flatMap(record => Object.keys(record)))
    for (const name of names) {
      for (const record of records) record[name] ??= null
      const inside = (list: JsonRecord[]) => list.flatMap(record => record[name]).filter(isRecord)
      fill(inside(records), [
        ...inside(examples),
        ...((examplesByField[name] as JsonRecord[]) ?? []),
      ])
    }
  }
  if (answer) fill([answer as JsonRecord])
  return answer
}

function isRecord(value: unknown): value is JsonRecord {
  return typeof value === 'object' && value !== null && !Array.isArray(value)
}
