import { toText } from './to-text'

/** The plain text of some HTML, with spaces between its paragraphs, lines and list items. */
export function stripMarkup(markup: unknown): string {
  const spaced = fixNbspSpelling(toText(markup)).replace(/<(\/p|br|li)\b/gi, ' $&')
  const { body } = new DOMParser().parseFromString(spaced, 'text/html')
  for (const hidden of body.querySelectorAll('script, style')) hidden.remove()
  return body.textContent!.trim()
}

/** Some stores write "&NBSP;" for a blank, but browsers know only "&nbsp;". */
export function fixNbspSpelling(markup: string): string {
  return markup.replace(/&NBSP;/g, '&nbsp;')
}
