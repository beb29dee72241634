/*
 * Sends raw touch events through a DevTools session, which only Chromium offers, so that the
 * browser itself decides whether they scroll.
 */
import type { Page } from 'playwright-core'

/** Moves a finger over the page, from a point by this many pixels. */
export async function swipe(
  page: Page,
  from: { x: number; y: number },
  by: { right?: number; down?: number },
) {
  const touch = await page.context().newCDPSession(page)
  // Gives the point after a part of the way: with `down: 120`, part 0.5 lies 60 px below the
  // start.
  const at = (part: number) => ({
    x: from.x + (by.right ?? 0) * part,
    y: from.y + (by.down ?? 0) * part,
  })
  await touch.send('Input.dispatchTouchEvent', { type: 'touchStart', touchPoints: [at(0)] })
  for (const part of [0.1, 0.3, 0.5, 0.7, 0.9, 1])
    await touch.send('Input.dispatchTouchEvent', { type: 'touchMove', touchPoints: [at(part)] })
  await touch.send('Input.dispatchTouchEvent', { type: 'touchEnd', touchPoints: [] })
  await touch.detach()
}
