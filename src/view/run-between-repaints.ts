import { inNextFrame } from './next-frame'

/** After this time in ms, the rest of the work waits for the next repaint. */
const TIME_LIMIT_MS = 1

const waitingWork = new Set<() => void>()
let isScheduled = false

/**
 * Runs `work` after the browser's next repaint, or after a later one. Use this to draw a long list in small
 * pieces: after a few pieces the browser shows them, and reacts to taps. Returns a function that cancels the
 * work.
 */
export function runBetweenRepaints(work: () => void): () => void {
  waitingWork.add(work)
  schedule()
  return () => waitingWork.delete(work)
}

function schedule() {
  if (isScheduled) return
  isScheduled = true
  // `setTimeout` runs the work after the repaint: during the repaint the browser has enough to do.
  inNextFrame(() => setTimeout(runUntilTimeLimit))
}

async function runUntilTimeLimit() {
  const end = performance.now() + TIME_LIMIT_MS
  for (const work of waitingWork) {
    waitingWork.delete(work)
    work()
    // Preact draws changed components in a microtask, which runs now. So the time limit includes it.
    await undefined
    if (performance.now() > end) break
  }
  isScheduled = false
  if (waitingWork.size) schedule()
}
