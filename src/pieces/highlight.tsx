import type { ComponentChildren } from 'preact'
import { textOf } from '../tools/text-of'

/** A found text with the searched words marked. */
export function highlight(found: unknown, phrase: unknown): ComponentChildren {
  const text = textOf(found)
  const words = textOf(phrase).split(' ').filter(Boolean).map(literally)
  if (!words.length) return text
  // Split at a group: every second piece is a match.
  const pieces = text.split(new RegExp(`(${words.join('|')})`, 'i'))
  return pieces.map((piece, position) =>
    position % 2 ? <span class="highlighted">{piece}</span> : piece,
  )
}

function literally(word: string) {
  return word.replace(/[.*+?^${}()|[\]\\]/g, '\\$&')
}
