/** Escapes a plain text for use in HTML, but not in an attribute. */
export function escapeMarkup(text: string): string {
  return text.replace(/[&<]/g, character => (character === '&' ? '&amp;' : '&lt;'))
}
