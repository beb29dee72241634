/**
 * A short hash, by which a text can be recognised later. It may be stored where the text itself, like a
 * shopper's address, must not be: the hash doesn't reveal the text, as countless texts have the same hash.
 */
export function digest(text: string): string {
  let hash = 0x811c9dc5
  for (let index = 0; index < text.length; index++) {
    hash = Math.imul(hash ^ text.charCodeAt(index), 0x01000193)
  }
  return (hash >>> 0).toString(36)
}
