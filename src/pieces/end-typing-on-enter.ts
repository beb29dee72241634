/**
 * Attributes for a field in which Enter ends the typing, so that a phone's keyboard closes. In a text area,
 * Shift and Enter begin a new line.
 */
export const endTypingOnEnter = {
  enterKeyHint: 'done',
  onKeyDown(event: KeyboardEvent) {
    if (event.key !== 'Enter' || event.shiftKey || event.isComposing) return
    event.preventDefault()
    ;(event.currentTarget as HTMLElement).blur()
  },
} as const
