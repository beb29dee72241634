import { decodeEscapes } from './decode-escapes'

/**
 * Reads a JSON text that a route carried, after the router has decoded it. The texts in it may have
 * come from a page address as they stood there, so they are decoded once more, each by itself: an
 * escaped quotation mark must not end the text that it stands in.
 */
export function readRouteJson(text: string): unknown {
  return parse(text) ?? parse(decodeEscapes(text))
}

function parse(text: string): unknown {
  try {
    return JSON.parse(text, (_, value) =>
      typeof value === 'string' ? decodeEscapes(value) : value,
    )
  } catch {
    return undefined
  }
}
