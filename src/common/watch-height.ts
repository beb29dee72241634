/** The frame's height may differ from its content's height by up to this many pixels. */
const HEIGHT_CHANGE_THRESHOLD = 64
const CHECK_INTERVAL_MS = 300
/**
 * How often the same height is reported again for a frame that stays too high. The merchant's own styles may
 * keep the frame so high, for example with a `min-height`.
 */
const MAX_TOO_HIGH_REPORTS = 10

/**
 * Reports the height of a page's content, so that the frame around the page can get the same height. A
 * message can get lost, so the reports go on until the frame is about as high as the content. `element` can't
 * be the body, which is always as high as the frame. Returns a function that stops the reports.
 */
export function watchHeight(
  element: HTMLElement,
  onHeightChange: (height: number) => void,
): () => void {
  let reportedHeight: number | undefined
  let tooHighReports = 0
  const check = () => {
    const height = element.offsetHeight
    const isTooLow = height - innerHeight > HEIGHT_CHANGE_THRESHOLD
    const isTooHigh = innerHeight - height > HEIGHT_CHANGE_THRESHOLD
    if (height !== reportedHeight) tooHighReports = 0
    else if (!isTooLow && !(isTooHigh && tooHighReports++ < MAX_TOO_HIGH_REPORTS)) return
    if (height <= 0) return
    reportedHeight = height
    onHeightChange(height)
  }
  const observer = new ResizeObserver(check)
  observer.observe(element)
  const interval = setInterval(check, CHECK_INTERVAL_MS)
  return () => {
    observer.disconnect()
    clearInterval(interval)
  }
}
