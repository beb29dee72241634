import { redraw } from './redraw'

/**
 * Runs `work` after the given time, and then draws the page again: `work` may change what the page shows.
 * Returns a function that cancels the timer.
 */
export function runLater(ms: number, work: () => void): () => void {
  const timer = setTimeout(() => {
    redraw() // draws in the next animation frame, so after `work`
    work()
  }, ms)
  return () => clearTimeout(timer)
}
