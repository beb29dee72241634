import { runLater } from '../view/run-later'
import { isPageCovered } from './layer'

/** In ms: after this time without typing, the shopper isn't in the middle of a word. */
const TYPING_PAUSE_MS = 1000

/**
 * Calls `show` after some time, but not while the shopper types or a layer covers the page. Returns the
 * function that cancels the call.
 */
export function showWithoutInterrupting(show: () => void, after = TYPING_PAUSE_MS): () => void {
  let lastText = focusedText()
  const check = () => {
    const isTyping = lastText !== focusedText()
    lastText = focusedText()
    if (isPageCovered() || isTyping) cancel = runLater(TYPING_PAUSE_MS, check)
    else show()
  }
  let cancel = runLater(after, check)
  return () => cancel()
}

function focusedText(): string | undefined {
  return (document.activeElement as HTMLInputElement | null)?.value
}
