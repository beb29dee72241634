/**
 * Backend data as a text to show. Numbers stand where texts are promised, and fields are missing: a
 * helper that failed at one would take the whole list around it from the screen.
 */
export function textOf(value: unknown): string {
  return typeof value === 'string' || typeof value === 'number' ? String(value) : ''
}
