const HEIGHT_CHANGE_THRESHOLD = 64
const TICK = 300
/** So often a frame is told that it is too high. Then the site wants that room, as with a `min-height`. */
const MOST_REPEATS = 10

/**
 * Tells the height of a page's content, so that the frame around it can follow: when it changes, and
 * again until the frame has about that height, which is how a lost message heals. The page's body
 * says nothing of that: it grows by itself. Returns its end.
 */
export function watchHeight(
  element: HTMLElement,
  onHeightChange: (height: number) => void,
): () => void {
  let reported: number | undefined
  let repeats = 0
  const look = () => {
    const height = element.offsetHeight
    const isTooLow = height - innerHeight > HEIGHT_CHANGE_THRESHOLD
    const isTooHigh = innerHeight - height > HEIGHT_CHANGE_THRESHOLD
    if (height !== reported) repeats = 0
    else if (!isTooLow && !(isTooHigh && repeats++ < MOST_REPEATS)) return
    if (height <= 0) return
    reported = height
    onHeightChange(height)
  }
  const changes = new ResizeObserver(look)
  changes.observe(element)
  const ticks = setInterval(look, TICK)
  return () => {
    changes.disconnect()
    clearInterval(ticks)
  }
}
