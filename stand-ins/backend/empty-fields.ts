type Fields = Record<string, unknown>

/**
 * The backend writes all fields of a record, with null for what it doesn't know. Here a record gets
 * those fields that others of its kind have: its neighbours in a list, and what stands under the same
 * name in `known`.
 */
export function withEmptyFields<Answer extends object>(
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
