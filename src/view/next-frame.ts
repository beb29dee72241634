/**
 * Runs work in the next animation frame, or after 100 ms. Browsers give no animation frames to background tabs
 * and hidden iframes. But the views there have to be drawn, too: other windows may wait for a function that
 * such a view offers once it is drawn.
 */
export function inNextFrame(work: () => void) {
  let isDone = false
  const run = () => {
    if (isDone) return
    isDone = true
    clearTimeout(timer)
    work()
  }
  requestAnimationFrame(run)
  const timer = setTimeout(run, 100)
}
