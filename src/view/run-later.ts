import { refresh } from './refresh'

/** A timer that draws the page again after its work. Returns a function that cancels it. */
export function runLater(ms: number, work: () => void): () => void {
  const timer = setTimeout(() => {
    refresh()
    work()
  }, ms)
  return () => clearTimeout(timer)
}
