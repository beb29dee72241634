/**
 * Reads a text from the backend, which sometimes sends a number instead, or nothing. If the code that shows
 * the text threw an error at such a value, the whole list around the text would be missing on the screen.
 */
export function toText(value: unknown): string {
  return typeof value === 'string' || typeof value === 'number' ? String(value) : ''
}
