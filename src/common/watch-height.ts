const HEIGHT_CHANGE_THRESHOLD = 64
const CHECK_INTERVAL = 300
/**
 * How often the height is reported again to a frame that is too high. If the frame is still too high after
 * that, the site's own styles keep it so, for example with a `min-height`.
 */
const MOST_REPEATS = 10

/**
 * Reports the height of a page's content, so that the frame around the page can get the same height. Because
 * a message can get lost, the height is reported again until the frame is about as high as the content.
 * `element` can't be the body, which is always as high as the frame. Returns a function that ends this.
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
  const observer = new ResizeObserver(check)
  observer.observe(element)
  const interval = setInterval(check, CHECK_INTERVAL)
  return () => {
    observer.disconnect()
    clearInterval(interval)
  }
}
