import { announceChange } from './changes'

let reopeningCount = 0

/**
 * Has to be called when the shopper sees a part of this page again that was hidden: its panel has opened, or a step
 * back has led to an earlier screen. What this part shows may have changed elsewhere meanwhile, so it loads again.
 */
export function reportReopening() {
  reopeningCount++
  announceChange()
}

/**
 * Loads a view's data again after each reopening. The view has to call the returned function in `componentDidUpdate`,
 * that is, each time that it was drawn. Hidden screens aren't drawn, so they load again only when the shopper returns
 * to them.
 */
export function reloadAfterReopening(reload: () => unknown): () => void {
  let seenCount = reopeningCount
  return () => {
    if (seenCount === reopeningCount) return
    seenCount = reopeningCount
    reload()
    // The view was drawn before it began to load, and may have to show that it loads.
    announceChange()
  }
}
