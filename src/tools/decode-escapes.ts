/** The escapes of one character. */
const ESCAPED = /%[0-7][\da-f]|%[c-f][\da-f](%[89ab][\da-f])+/gi

/**
 * Decodes the percent escapes of an address. What encodes nothing stands for itself: people write
 * "100% agave" and "12%abv" into their links.
 */
export function decodeEscapes(text: string): string {
  return text.replace(ESCAPED, escaped => {
    try {
      return decodeURIComponent(escaped)
    } catch {
      return escaped
    }
  })
}
