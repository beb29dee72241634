/** While the root element has this attribute, `widget-loader.css` keeps the page from scrolling. */
const STOP_ATTRIBUTE = 'data-pellmora-stop'
/** How many callers of `stopScrolling` haven't yet let the page scroll again. */
let lockCount = 0

/**
 * Keeps the page from scrolling, for example behind an open panel. Returns a function that ends this. After
 * several calls, the page scrolls only when all returned functions have been called.
 */
export function stopScrolling(): () => void {
  const { documentElement: root } = document
  if (!lockCount++) {
    // Browsers use the body's overflow for the whole page if the root element has none.
    const scroller = getComputedStyle(root).overflowY === 'visible' ? 'body' : 'root'
    const hasBar = innerWidth > root.clientWidth
    // The body itself stays as it is: a site's script may put a copy in its place, or restore older styles.
    root.setAttribute(STOP_ATTRIBUTE, hasBar ? `${scroller} bar` : scroller)
  }
  let isActive = true
  return () => {
    if (isActive && !--lockCount) root.removeAttribute(STOP_ATTRIBUTE)
    isActive = false
  }
}
