import { refresh } from '../../../view/refresh'

/** Of the whole page, which a browser searches only after it has changed. */
const containers = document.getElementsByTagName('pm-elements.container')
let watched: Element | undefined
let width = 0

const sizes = new ResizeObserver(() => {
  const before = width
  measure()
  if (width !== before) refresh()
})

function measure() {
  width = Math.round(watched!.getBoundingClientRect().width)
}

// What a page shows until this script has come is as wide, and its layout is done.
mainContainerWidth()

/**
 * How wide the page's outermost container is, 0 before one was there. All that it holds asks for this
 * while it is drawn, and measuring then would have the browser lay out the whole page each time.
 */
export function mainContainerWidth(): number {
  const main = containers[0]?.firstElementChild
  if (main && main !== watched) {
    sizes.disconnect()
    watched = main
    sizes.observe(main)
    // One that takes another's place is as wide, or `sizes` tells.
    if (!width) measure()
  }
  return width
}
