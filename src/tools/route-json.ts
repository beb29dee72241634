import { decoded } from './decoded'

/**
 * Reads a JSON text that a route carried, after the router has decoded it. The texts in it may have
 * come from a page address as they stood there, so they are decoded once more, each by itself: an
 * escaped quotation mark must not end the text that it stands in.
 */
export function readRouteJson(text: string): unknown {
  return parse(text) ?? parse(decoded(text))
}

function parse(text: string): unknown {
  try {
    return JSON.parse(text, (_, value) => (typeof value === 'string' ? decoded(value) : value))
  } catch {
    return undefined
  }
}
