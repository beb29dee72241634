/**
 * Copies a text to the clipboard, and returns whether that worked. Browsers don't let frames on merchants'
 * pages use `navigator.clipboard`, so this function selects the text in a field and copies the selection.
 */
export function copyText(text: string): boolean {
  const focusedElement = document.activeElement as HTMLElement | null
  const field = document.createElement('textarea')
  field.value = text
  field.className = 'pm-unseen'
  document.body.append(field)
  field.select()
  const isCopied = document.execCommand('copy')
  field.remove()
  focusedElement?.focus({ preventScroll: true })
  return isCopied
}
