import { inNextFrame } from './next-frame'

/**
 * Time for work between two frames, in ms. A fast machine draws several pieces in it, a slow one only one.
 */
const TIME_LIMIT = 1

const waiting = new Set<() => void>()
let isScheduled = false

/**
 * Runs `work` between two frames. For long drawings, which are split into many small pieces of work: after
 * a few pieces the browser shows them and reacts to taps. Returns a function that cancels the work.
 */
export function betweenFrames(work: () => void): () => void {
  waiting.add(work)
  schedule()
  return () => waiting.delete(work)
}

function schedule() {
  if (isScheduled) return
  isScheduled = true
  // After the frame rather than in it: the browser has enough to do in the frame.
  inNextFrame(() => setTimeout(runSome))
}

async function runSome() {
  const end = performance.now() + TIME_LIMIT
  for (const work of waiting) {
    waiting.delete(work)
    work()
    // Preact draws a changed component in a microtask. Its time counts, too.
    await undefined
    if (performance.now() > end) break
  }
  isScheduled = false
  if (waiting.size) schedule()
}
