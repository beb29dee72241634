import { refresh } from '../../../view/refresh'

/** A live collection: the browser searches the page again only after a change. */
const containers = document.getElementsByTagName('pm-elements.container')
let observed: Element | undefined
let width = 0

const sizeObserver = new ResizeObserver(() => {
  const before = width
  measure()
  if (width !== before) refresh()
})

function measure() {
  width = Math.round(observed!.getBoundingClientRect().width)
}

// Measures now, while the layout of the page is up to date. The page's placeholder is as wide as the
// container will be.
mainContainerWidth()

/**
 * The width of the page's outermost container, or 0 before there is one. All nodes need this width while they
 * are drawn. It is stored, because measuring then would make the browser calculate the layout of the whole
 * page each time.
 */
export function mainContainerWidth(): number {
  const main = containers[0]?.firstElementChild
  if (main && main !== observed) {
    sizeObserver.disconnect()
    observed = main
    sizeObserver.observe(main)
    // A container that replaces another one usually has the same width. If not, the observer reports it.
    if (!width) measure()
  }
  return width
}
