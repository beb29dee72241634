/** A plain text for a place that takes markup, where it reads as it stands. */
export function asMarkup(text: string): string {
  return text.replace(/[&<]/g, mark => (mark === '&' ? '&amp;' : '&lt;'))
}
