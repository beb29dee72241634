/** One escaped character: "%20", or several bytes like "%C3%A9" for "é". */
const ESCAPED_PATTERN = /%[0-7][\da-f]|%[c-f][\da-f](%[89ab][\da-f])+/gi

/**
 * Decodes percent escapes in a URL, like "%20". Other percent signs stay, because merchants also write "100%
 * agave" and "12%abv" into their links.
 */
export function decodePercentEscapes(text: string): string {
  return text.replace(ESCAPED_PATTERN, escaped => {
    try {
      return decodeURIComponent(escaped)
    } catch {
      return escaped
    }
  })
}
