const HEIGHT_CHANGE_THRESHOLD = 64
const TICK = 300
/**
 * How often the height is repeated to a frame that is too high. If the frame still stays so, the site wants
 * it, for example by a `min-height`.
 */
const MOST_REPEATS = 10

/**
 * Reports the height of a page's content, which the frame around the page should have, too. It is reported
 * when it changes, and repeated until the frame is about as high, because a message can get lost. `element`
 * can't be the body, which is always as high as the frame. Returns a function that stops this.
 */
export function watchHeight(
  element: HTMLElement,
  onHeightChange: (height: number) => void,
): () => void {
  let reported: number | undefined
  let repeats = 0
  const check = () => {
    const height = element.offsetHeight
    const isTooLow = height - innerHeight > HEIGHT_CHANGE_THRESHOLD
    const isTooHigh = innerHeight - height > HEIGHT_CHANGE_THRESHOLD
    if (height !== reported) repeats = 0
    else if (!isTooLow && !(isTooHigh && repeats++ < MOST_REPEATS)) return
    if (height <= 0) return
    reported = height
    onHeightChange(height)
  }
  const changes = new ResizeObserver(check)
  changes.observe(element)
  const ticks = setInterval(check, TICK)
  return () => {
    changes.disconnect()
    clearInterval(ticks)
  }
}
