/**
 * Tabs in the background and frames that are not shown get no frames, but their views still have to
 * come up: they register calls that another window waits for. There a timer takes the frame's place.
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
