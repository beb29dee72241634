let holders = 0
let letScroll = () => {}

/**
 * Keeps a page where it is scrolled to, without moving anything in it. Returns what lets it scroll
 * again and leaves its own styles as they were, once nobody else keeps it.
 */
export function stopScrolling(): () => void {
  if (!holders++) letScroll = hold()
  let isHolding = true
  return () => {
    if (isHolding && !--holders) letScroll()
    isHolding = false
  }
}

function hold() {
  const { documentElement: root, body } = document
  // The window scrolls as the root says, or as the body says where the root says nothing.
  const scroller = getComputedStyle(root).overflowY === 'visible' ? body : root
  const hasBar = innerWidth > root.clientWidth
  const undo = [
    putStyle(scroller, 'overflow-x', 'hidden'),
    putStyle(scroller, 'overflow-y', 'hidden'),
    // Otherwise the page would grow into the place of its scroll bar.
    putStyle(root, 'scrollbar-gutter', hasBar ? 'stable' : 'auto'),
  ]
  return () => {
    for (const step of undo) step()
  }
}

function putStyle(element: HTMLElement, name: string, value: string) {
  const { style } = element
  const own = [style.getPropertyValue(name), style.getPropertyPriority(name)] as const
  style.setProperty(name, value, 'important')
  return () => {
    style.setProperty(name, ...own)
    if (!element.getAttribute('style')) element.removeAttribute('style')
  }
}
