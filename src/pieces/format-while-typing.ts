/**
 * Writes a field's text as `format` has it, while somebody types in it. The caret stays behind the
 * letter or digit that it was behind: signs that the format adds or drops don't count.
 */
export function formatWhileTyping(input: HTMLInputElement, format: (text: string) => string) {
  const { value, selectionStart } = input
  const text = format(value)
  if (text === value) return
  input.value = text
  if (selectionStart === value.length) return
  const before = lettersIn(value.slice(0, selectionStart ?? 0))
  let caret = 0
  while (caret < text.length && lettersIn(text.slice(0, caret)) < before) caret++
  input.setSelectionRange(caret, caret)
}

function lettersIn(text: string) {
  return text.replace(/[^\p{L}\p{N}]/gu, '').length
}
