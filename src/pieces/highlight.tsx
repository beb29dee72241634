import type { ComponentChildren } from 'preact'
import { toText } from '../tools/to-text'

/** A text of a search result, in which the words of the search are marked. */
export function highlight(found: unknown, phrase: unknown): ComponentChildren {
  const text = toText(found)
  const words = toText(phrase).split(' ').filter(Boolean).map(escapeForRegExp)
  if (!words.length) return text
  // Because of the group in the regular expression, `split` also returns the matches: every second piece is
  // a match.
  const pieces = text.split(new RegExp(`(${words.join('|')})`, 'i'))
  return pieces.map((piece, position) =>
    position % 2 ? <span class="highlighted">{piece}</span> : piece,
  )
}

function escapeForRegExp(word: string) {
  return word.replace(/[.*+?^${}()|[\]\\]/g, '\\$&')
}
