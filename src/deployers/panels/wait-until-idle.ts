import { delay } from '../../tools/delay'

/** Shoppers who haven't scrolled or tapped for this long, in ms, are idle. */
const IDLE_MS = 1000
/** The longest wait for an idle shopper, in ms. On a page that scrolls by itself, nobody ever seems idle. */
const MAX_WAIT_MS = 10_000

let lastActivityTime = -IDLE_MS
const noteActivity = () => {
  lastActivityTime = performance.now()
}

/** Starts to notice when the shopper scrolls or taps. Taps in our frames can't be noticed here. */
export function watchActivity() {
  for (const type of ['scroll', 'wheel', 'touchmove', 'pointerdown', 'keydown'])
    addEventListener(type, noteActivity, { capture: true, passive: true })
}

/** Resolves when the shopper is idle and the browser has nothing else to do. */
export async function waitUntilIdle() {
  const until = performance.now() + MAX_WAIT_MS
  while (performance.now() < Math.min(until, lastActivityTime + IDLE_MS)) await delay(IDLE_MS / 4)
  // Safari has no `requestIdleCallback`.
  if ('requestIdleCallback' in globalThis)
    await new Promise(resolve => requestIdleCallback(resolve, { timeout: IDLE_MS }))
}
