import { writeLocalTime } from '../tools/local-time'

/**
 * Parameters as the backend reads them, in an address or in a form's body. A record's field is
 * `outer[field]`, a member of a list `list[]`, and a record in a list `list[0]`, to any depth.
 *
 * What is undefined, a function or an empty list is left out; null is sent as an empty text.
 */
export function encodeParams(params: object): string {
  const pairs: string[] = []
  for (const [name, value] of Object.entries(params)) add(pairs, encode(name), value)
  return pairs.join('&')
}

function add(pairs: string[], name: string, value: unknown): void {
  if (value === undefined || typeof value === 'function') return
  if (typeof value !== 'object' || value === null) {
    pairs.push(`${name}=${encode(value ?? '')}`)
  } else if (value instanceof Date) {
    pairs.push(`${name}=${encode(writeLocalTime(value))}`)
  } else if (Array.isArray(value)) {
    const named = name.endsWith('%5B%5D')
    value.forEach((member: unknown, index) => {
      const nested = typeof member === 'object' && member !== null && !(member instanceof Date)
      add(pairs, named ? name : `${name}%5B${nested ? index : ''}%5D`, member ?? null)
    })
  } else {
    for (const [field, inner] of Object.entries(value)) {
      add(pairs, `${name}%5B${encode(field)}%5D`, inner)
    }
  }
}

function encode(value: unknown): string {
  const text = String(value)
  try {
    return encodeURIComponent(text)
  } catch {
    // Half a character, as when a limit of length cut an emoji in two.
    return encodeURIComponent(text.replace(/\p{Surrogate}/gu, '\uFFFD'))
  }
}
