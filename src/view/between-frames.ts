import { inNextFrame } from './next-frame'

/** So long, in ms, we go on between two frames: a quick machine draws several pieces in it, a slow one a single one. */
const TURN = 1

const waiting = new Set<() => void>()
let isTurnComing = false

/**
 * For what is drawn in many pieces: whoever has some, they take turns, with a frame between them in
 * which the browser shows what is there and the page answers. Returns what calls the work off.
 */
export function betweenFrames(work: () => void): () => void {
  waiting.add(work)
  waitForTurn()
  return () => waiting.delete(work)
}

function waitForTurn() {
  if (isTurnComing) return
  isTurnComing = true
  // Not in the frame itself: the browser has enough to do there.
  inNextFrame(() => setTimeout(takeTurn))
}

async function takeTurn() {
  const end = performance.now() + TURN
  for (const work of waiting) {
    waiting.delete(work)
    work()
    // Components are drawn once their changes are through.
    await undefined
    if (performance.now() > end) break
  }
  isTurnComing = false
  if (waiting.size) waitForTurn()
}
