/** The frame's height may differ from its content's height by up to this many pixels. */
const HEIGHT_CHANGE_THRESHOLD = 64
const CHECK_INTERVAL_MS = 300
/**
 * If the frame is still too high after this number of repeated reports, the reports stop. The merchant's own
 * styles may keep the frame so high, for example with a `min-height`.
 */
const MAX_REPORTS_WHILE_TOO_HIGH = 10

/**
 * Reports the height of a page's content, so that the frame around the page can get the same height. A
 * message can get lost, so the reports go on until the frame is about as high as the content. Returns a
 * function that stops the reports.
 */
export function watchHeight(
  element: HTMLElement,
  onHeightChange: (height: number) => void,
): () => void {
  let reportedHeight: number | undefined
  let reportsWhileTooHigh = 0
  const check = () => {
    const height = element.offsetHeight
    const isTooLow = height - innerHeight > HEIGHT_CHANGE_THRESHOLD
    const isTooHigh = innerHeight - height > HEIGHT_CHANGE_THRESHOLD
    if (height !== reportedHeight) reportsWhileTooHigh = 0
    else if (!isTooLow && !(isTooHigh && reportsWhileTooHigh++ < MAX_REPORTS_WHILE_TOO_HIGH)) return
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
