import { textOf } from './text-of'

/** What a text with formatting says, on one line. */
export function withoutMarkup(markup: unknown): string {
  const spaced = textOf(markup).replace(/<(\/p|br|li)\b/gi, ' $&')
  const { body } = new DOMParser().parseFromString(spaced, 'text/html')
  for (const unread of body.querySelectorAll('script, style')) unread.remove()
  return body.textContent!.trim()
}
