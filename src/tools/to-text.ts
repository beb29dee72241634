/**
 * Converts a value from the backend into a text. Anything but a text or a number becomes an empty text: an
 * error here could hide a whole list of products.
 */
export function toText(value: unknown): string {
  return typeof value === 'string' || typeof value === 'number' ? String(value) : ''
}
