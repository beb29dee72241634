import { textOf } from './text-of'

/** What a text with formatting says, on one line. */
export function stripMarkup(markup: unknown): string {
  const spaced = withBlanks(textOf(markup)).replace(/<(\/p|br|li)\b/gi, ' $&')
  const { body } = new DOMParser().parseFromString(spaced, 'text/html')
  for (const unread of body.querySelectorAll('script, style')) unread.remove()
  return body.textContent!.trim()
}

/** Some stores write "&NBSP;" for a blank, which browsers show as it stands. */
export function withBlanks(markup: string): string {
  return markup.replace(/&NBSP;/g, '&nbsp;')
}
