import { decodePercentEscapes } from './decode-percent-escapes'

/** Reads a route's parameter that is written as JSON, and decodes escapes like "%20" in its texts. */
export function readRouteJson(text: string): unknown {
  // Some links encode their JSON twice. Such JSON can be parsed only after it is decoded as a whole.
  return parseAndDecode(text) ?? parseAndDecode(decodePercentEscapes(text))
}

/** Decodes after parsing, because an escaped quotation mark (%22) would otherwise end its text too early. */
function parseAndDecode(text: string): unknown {
  try {
    return JSON.parse(text, (_, value) =>
      typeof value === 'string' ? decodePercentEscapes(value) : value,
    )
  } catch {
    return undefined
  }
}
