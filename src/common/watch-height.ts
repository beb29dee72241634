const APART = 64
const TICK = 300

/**
 * Tells the height of a page's content, so that the frame around it can follow: when it changes, and
 * again until the frame has about that height, which is how a lost message heals. The page's body
 * says nothing of that: it grows by itself.
 */
export function watchHeight(element: HTMLElement, onHeightChange: (height: number) => void) {
  let reported: number | undefined
  return setInterval(() => {
    const height = element.offsetHeight
    const isApart = Math.abs(innerHeight - height) > APART
    if (height <= 0 || (height === reported && !isApart)) return
    reported = height
    onHeightChange(height)
  }, TICK)
}
