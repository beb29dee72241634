type JsonRecord = Record<string, unknown>

/**
 * Adds missing fields to the records of an answer, with the value null, as the real backend does. Each
 * record gets all fields that other records of its list have. A record in a field `merchant` also gets all
 * fields of the records in `examplesByField.merchant`.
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
