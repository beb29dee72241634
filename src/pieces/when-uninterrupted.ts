import { runLater } from '../view/run-later'
import { isPageCovered } from './layer'

/** In ms: whoever has typed nothing for so long has come to the end of a word. */
const MOMENT = 1000

/**
 * Speaks to a shopper after a while, and not before she has dealt with what lies over her screen:
 * nobody is interrupted in the middle of a word. Returns what calls it off.
 */
export function whenUninterrupted(speak: () => void, after = MOMENT): () => void {
  let typed = textInHand()
  const look = () => {
    const isTyping = typed !== textInHand()
    typed = textInHand()
    if (isPageCovered() || isTyping) callOff = runLater(MOMENT, look)
    else speak()
  }
  let callOff = runLater(after, look)
  return () => callOff()
}

function textInHand(): string | undefined {
  return (document.activeElement as HTMLInputElement | null)?.value
}
