/**
 * Formats the text of a field. Call this after each letter that the shopper types. The caret stays behind the
 * same letter or digit, even if the format adds a blank before it: "4015|55" becomes "401 5|55".
 */
export function formatKeepingCaret(input: HTMLInputElement, format: (text: string) => string) {
  const { value, selectionStart } = input
  const text = format(value)
  if (text === value) return
  input.value = text
  if (selectionStart === value.length) return
  const countBeforeCaret = countLettersAndDigits(value.slice(0, selectionStart ?? 0))
  let caret = 0
  while (caret < text.length && countLettersAndDigits(text.slice(0, caret)) < countBeforeCaret)
    caret++
  input.setSelectionRange(caret, caret)
}

function countLettersAndDigits(text: string) {
  return text.replace(/[^\p{L}\p{N}]/gu, '').length
}
