import { redraw } from '../../../view/redraw'

/** This list updates itself. Reading it is fast, because the browser searches the page only after a change. */
const containers = document.getElementsByTagName('pm-elements.container')
let observedContainer: Element | undefined
let width = 0

const sizeObserver = new ResizeObserver(() => {
  const before = width
  measureWidth()
  if (width !== before) redraw()
})

function measureWidth() {
  width = Math.round(observedContainer!.getBoundingClientRect().width)
}

// Measures the width before the first container renders. Once the container has changed the page, a measurement
// would make the browser calculate the whole layout again.
getMainContainerWidth()

/**
 * Returns the width of the page's outermost container, or 0 if the page has no container yet. Draws the page
 * again whenever this width changes.
 *
 * Every part of a container needs this width when it renders. The width is stored, because measuring it in each
 * render would make the browser calculate the layout of the whole page each time.
 */
export function getMainContainerWidth(): number {
  const main = containers[0]?.firstElementChild
  if (main && main !== observedContainer) {
    sizeObserver.disconnect()
    observedContainer = main
    sizeObserver.observe(main)
    // If one container replaces another, both usually have the same width. If not, `sizeObserver` reports the
    // new width.
    if (!width) measureWidth()
  }
  return width
}
