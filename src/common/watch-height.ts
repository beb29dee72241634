const HEIGHT_CHANGE_THRESHOLD = 64
const TICK = 300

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
  const look = () => {
    const height = element.offsetHeight
    const isApart = Math.abs(innerHeight - height) > HEIGHT_CHANGE_THRESHOLD
    if (height <= 0 || (height === reported && !isApart)) return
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
