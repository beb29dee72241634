/**
 * Makes each field undefined that is null, and takes the empty entries out of lists. Answers how many
 * those were. The fields themselves stay: a record that is laid over an older one empties them there, too.
 */
export function removeNulls(value: unknown): number {
  if (typeof value !== 'object' || value === null) return 0
  let gaps = 0
  if (Array.isArray(value)) {
    const entries = value.filter(entry => entry !== null)
    for (const entry of entries) gaps += removeNulls(entry)
    gaps += value.length - entries.length
    if (entries.length < value.length) Object.assign(value, entries).length = entries.length
    return gaps
  }
  const fields = value as Record<string, unknown>
  for (const name in fields) {
    if (fields[name] === null) fields[name] = undefined
    else gaps += removeNulls(fields[name])
  }
  return gaps
}

/**
 * A copy without the fields that are null or undefined. What a merchant's page has copied from the backend
 * has a null where our answers have nothing: they are compared like this.
 */
export function filledFields(record: object | undefined): object {
  return JSON.parse(JSON.stringify(record ?? {}, (_, value) => value ?? undefined))
}
