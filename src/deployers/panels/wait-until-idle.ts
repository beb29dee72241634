import { delay } from '../../tools/delay'

/** She has stopped once she has neither scrolled nor tapped for so long, in ms. */
const REST = 1000
/** Some pages move by themselves: so long, in ms, one is waited for. */
const PATIENCE = 10_000

let lastMoved = -REST
const moved = () => {
  lastMoved = performance.now()
}

/** From now on it is known when she does something. Her taps in our frames are seen as scrolling at most. */
export function watchActivity() {
  for (const type of ['scroll', 'wheel', 'touchmove', 'pointerdown', 'keydown'])
    addEventListener(type, moved, { capture: true, passive: true })
}

/** Resolves when she rests, and her phone has nothing else to do. */
export async function waitUntilIdle() {
  const until = performance.now() + PATIENCE
  while (performance.now() < Math.min(until, lastMoved + REST)) await delay(REST / 4)
  // Safari has none.
  if ('requestIdleCallback' in globalThis)
    await new Promise(resolve => requestIdleCallback(resolve, { timeout: REST }))
}
