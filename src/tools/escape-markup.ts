/** Escapes a plain text for use in HTML. */
export function escapeMarkup(text: string): string {
  return text.replace(/[&<]/g, character => (character === '&' ? '&amp;' : '&lt;'))
}
