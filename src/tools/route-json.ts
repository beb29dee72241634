import { decodeEscapes } from './decode-escapes'

/**
 * Reads a route's JSON parameter, which the router has decoded once. The texts in the JSON may come from a
 * page's address and still have escapes like "%20". They are decoded after parsing, because an escaped
 * quotation mark would otherwise end its text too early. Only JSON that can't be parsed is decoded first: it
 * was encoded twice.
 */
export function readRouteJson(text: string): unknown {
  return parseAndDecode(text) ?? parseAndDecode(decodeEscapes(text))
}

function parseAndDecode(text: string): unknown {
  try {
    return JSON.parse(text, (_, value) =>
      typeof value === 'string' ? decodeEscapes(value) : value,
    )
  } catch {
    return undefined
  }
}
