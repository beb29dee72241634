import { runLater } from '../view/run-later'
import { isPageCovered } from './layer'

/** In ms: a shopper who has typed nothing for so long isn't in the middle of a word. */
const TYPING_PAUSE = 1000

/**
 * Calls `speak`, which shows a message, after some time, but not while the shopper types or while a layer
 * covers the page. Returns the function that cancels this.
 */
export function whenUninterrupted(speak: () => void, after = TYPING_PAUSE): () => void {
  let lastText = focusedText()
  const check = () => {
    const isTyping = lastText !== focusedText()
    lastText = focusedText()
    if (isPageCovered() || isTyping) cancel = runLater(TYPING_PAUSE, check)
    else speak()
  }
  let cancel = runLater(after, check)
  return () => cancel()
}

function focusedText(): string | undefined {
  return (document.activeElement as HTMLInputElement | null)?.value
}
