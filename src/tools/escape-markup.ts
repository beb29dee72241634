/** A plain text for a place that takes markup, where it reads as it stands. */
export function escapeMarkup(text: string): string {
  return text.replace(/[&<]/g, mark => (mark === '&' ? '&amp;' : '&lt;'))
}
