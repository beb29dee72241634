import type { ComponentChildren } from 'preact'

/** A found text with the searched words marked. */
export function highlight(text?: string | null, phrase?: string | null): ComponentChildren {
  const words = (phrase ?? '').split(' ').filter(Boolean).map(literally)
  if (!text || !words.length) return text
  // Split at a group: every second piece is a match.
  const pieces = text.split(new RegExp(`(${words.join('|')})`, 'i'))
  return pieces.map((piece, position) =>
    position % 2 ? <span class="highlighted">{piece}</span> : piece,
  )
}

function literally(word: string) {
  return word.replace(/[.*+?^${}()|[\]\\]/g, '\\$&')
}
