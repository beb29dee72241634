/**
 * A short mark by which a text is known again. It can be kept where the text, say with somebody's
 * address in it, must not be: countless texts have the same mark.
 */
export function digest(text: string): string {
  let mark = 0x811c9dc5
  for (let place = 0; place < text.length; place++) {
    mark = Math.imul(mark ^ text.charCodeAt(place), 0x01000193)
  }
  return (mark >>> 0).toString(36)
}
