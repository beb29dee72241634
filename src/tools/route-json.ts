/**
 * Reads a JSON text that a route carried, after the router has decoded it. The texts in it may have
 * come from a page address as they stood there, so they are decoded once more, each by itself: a
 * text that was plain already, like "100% agave", holds as it stands and spoils no other.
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

function decoded(text: string) {
  try {
    return decodeURIComponent(text)
  } catch {
    return text
  }
}
