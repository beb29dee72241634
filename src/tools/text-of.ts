/**
 * Reads a text from the backend, which sometimes sends a number instead, or nothing. A function that threw
 * an error then would take the whole list around the text off the screen.
 */
export function textOf(value: unknown): string {
  return typeof value === 'string' || typeof value === 'number' ? String(value) : ''
}
