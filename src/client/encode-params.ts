import { formatLocalTime } from '../tools/local-time'

/**
 * Encodes parameters for the backend, for a URL or a form's body. The field of a record is written
 * `outer[field]`, a member of a list `list[]`, and a record in a list `list[0]`, to any depth.
 *
 * Undefined fields, functions and empty lists are left out. Null is sent as an empty text, and so is an
 * undefined member of a list.
 */
export function encodeParams(params: object): string {
  const pairs: string[] = []
  for (const [name, value] of Object.entries(params)) addPairs(pairs, encode(name), value)
  return pairs.join('&')
}

function addPairs(pairs: string[], name: string, value: unknown): void {
  if (value === undefined || typeof value === 'function') return
  if (typeof value !== 'object' || value === null) {
    pairs.push(`${name}=${encode(value ?? '')}`)
  } else if (value instanceof Date) {
    pairs.push(`${name}=${encode(formatLocalTime(value))}`)
  } else if (Array.isArray(value)) {
    const hasBrackets = name.endsWith('%5B%5D')
    value.forEach((member: unknown, index) => {
      const nested = typeof member === 'object' && member !== null && !(member instanceof Date)
      addPairs(pairs, hasBrackets ? name : `${name}%5B${nested ? index : ''}%5D`, member ?? null)
    })
  } else {
    for (const [field, inner] of Object.entries(value)) {
      addPairs(pairs, `${name}%5B${encode(field)}%5D`, inner)
    }
  }
}

function encode(value: unknown): string {
  const text = String(value)
  try {
    return encodeURIComponent(text)
  } catch {
    // The text has half a character in it, like an emoji that a length limit has cut in two.
    return encodeURIComponent(text.replace(/\p{Surrogate}/gu, '\uFFFD'))
  }
}
