import { refresh } from '../../../view/refresh'

/** A live collection: the browser searches the page again only after a change. */
const containers = document.getElementsByTagName('pm-elements.container')
let observedContainer: Element | undefined
let width = 0

const sizeObserver = new ResizeObserver(() => {
  const before = width
  measureWidth()
  if (width !== before) refresh()
})

function measureWidth() {
  width = Math.round(observedContainer!.getBoundingClientRect().width)
}

// Measures as soon as this script has loaded: the browser has just calculated the layout, so this takes no
// time. The container may still have only a placeholder, but that is as wide as its content will be.
watchMainContainerWidth()

/**
 * Returns the width of the page's outermost container, or 0 before the page has a container. From then on, the
 * page is drawn again when this width changes.
 *
 * Every part of a container needs this width when it renders. The width is stored, because measuring it in each
 * render would make the browser calculate the layout of the whole page each time.
 */
export function watchMainContainerWidth(): number {
  const main = containers[0]?.firstElementChild
  if (main && main !== observedContainer) {
    sizeObserver.disconnect()
    observedContainer = main
    sizeObserver.observe(main)
    // A container that replaces another one usually has the same width. If not, the observer reports it.
    if (!width) measureWidth()
  }
  return width
}
