/**
 * Puts a text on the clipboard. The browser's own clipboard object is refused to frames of other
 * origins, and that is where shoppers share from; copying a selection is not. Tells whether it is there.
 */
export function copyText(text: string): boolean {
  const focused = document.activeElement as HTMLElement | null
  const field = document.createElement('textarea')
  field.value = text
  field.className = 'pm-unseen'
  document.body.append(field)
  field.select()
  const isCopied = document.execCommand('copy')
  field.remove()
  focused?.focus({ preventScroll: true })
  return isCopied
}
