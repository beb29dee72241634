import { refresh } from './refresh'

/** A timer for views: what its work changed is shown. Returns what calls it off. */
export function runLater(ms: number, work: () => void): () => void {
  const timer = setTimeout(() => {
    refresh()
    work()
  }, ms)
  return () => clearTimeout(timer)
}
