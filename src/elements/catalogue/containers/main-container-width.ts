import { redraw } from '../../../view/redraw'

/** The browser keeps this list up to date, so reading it is faster than searching the page. */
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

// Measures the width now. After a container has rendered, measuring would force a new layout of the page.
getMainContainerWidth()

/**
 * Returns the width of the page's first outermost container, or 0 if the page has no container yet. The width
 * is stored, because all items need it in each render, and measuring it is slow. When it changes, the page is
 * drawn again.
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
