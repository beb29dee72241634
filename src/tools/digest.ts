/**
 * A short hash, to notice later whether a text is still the same. It can be stored where the text itself,
 * like a shopper's address, must not be.
 */
export function digest(text: string): string {
  let hash = 0x811c9dc5
  for (let index = 0; index < text.length; index++) {
    hash = Math.imul(hash ^ text.charCodeAt(index), 0x01000193)
  }
  return (hash >>> 0).toString(36)
}
