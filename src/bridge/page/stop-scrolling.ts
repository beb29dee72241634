/** How many callers of `stopScrolling` haven't yet let the page scroll again. */
let lockCount = 0
let restoreStyles = () => {}

/**
 * Keeps the page from scrolling, for example behind an open panel. Returns a function that ends this. After
 * several calls, the page scrolls only when all returned functions have been called.
 */
export function stopScrolling(): () => void {
  if (!lockCount++) restoreStyles = overridePageStyles()
  let isActive = true
  return () => {
    if (isActive && !--lockCount) restoreStyles()
    isActive = false
  }
}

function overridePageStyles() {
  const { documentElement: root, body } = document
  // Browsers use the body's overflow for the whole page if the root element has none.
  const scroller = getComputedStyle(root).overflowY === 'visible' ? body : root
  const hasBar = innerWidth > root.clientWidth
  const undo = [
    overrideStyle(scroller, 'overflow-x', 'hidden'),
    overrideStyle(scroller, 'overflow-y', 'hidden'),
    // Without the scroll bar's space the page would become wider, and its content would move.
    overrideStyle(root, 'scrollbar-gutter', hasBar ? 'stable' : 'auto'),
  ]
  return () => {
    for (const step of undo) step()
  }
}

function overrideStyle(element: HTMLElement, name: string, value: string) {
  const { style } = element
  const previous = [style.getPropertyValue(name), style.getPropertyPriority(name)] as const
  style.setProperty(name, value, 'important')
  return () => {
    style.setProperty(name, ...previous)
    if (!element.getAttribute('style')) element.removeAttribute('style')
  }
}
