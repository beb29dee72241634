/**
 * Runs work in the next animation frame, or after 100 ms. Browsers give no animation frames to background
 * tabs and hidden iframes, whose views still have to be drawn: another window waits for the calls that
 * these views register.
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
