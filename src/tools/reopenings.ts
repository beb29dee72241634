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
 * Keeps a view up to date that has loaded what it shows. The view calls the returned function each time that it was
 * drawn (`componentDidUpdate`), and `reload` runs once after each reopening. Hidden screens aren't drawn, so their
 * views load again only when the shopper returns to them.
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
