/** How long a widget may take to grow to its old height after a step back, in ms. */
const RESTORE_TIMEOUT_MS = 15_000
/**
 * In ms. If the page scrolls later than this after the widget's last change of height, the shopper has scrolled it,
 * and not the browser.
 */
const BROWSER_SCROLL_TIMEOUT_MS = 300

/** Ends the restoring that is under way. */
let stopRestoring = () => {}

/**
 * Scrolls the page until the widget's top is `oldTop` px below the window's top, as it was when the shopper left
 * this screen. At first the widget still has the height of another screen. So this is repeated each time that its
 * height changes, until the shopper scrolls or goes on to another screen.
 */
export function restoreScrollPosition(widget: Element, oldTop: number) {
  stopRestoring()
  let changedAt = Date.now()
  const { href } = location
  // On the same screen, a site's router may remove `pm_top`, or a widget may correct the URL. Only both changes
  // together mean another screen.
  const isOtherScreen = () => location.href !== href && Object(history.state).pm_top !== oldTop
  const restore = () => {
    if (isOtherScreen()) return stopRestoring()
    const top = widget.getBoundingClientRect().top - oldTop
    if (Math.abs(top) >= 1) findScroller(widget).scrollBy({ top, behavior: 'instant' })
  }
  const { innerWidth } = window
  const sizeChanges = new ResizeObserver(() => {
    // In a window of another width, like on a phone that was turned, the old position shows something else.
    if (window.innerWidth !== innerWidth) return stopRestoring()
    changedAt = Date.now()
    restore()
  })
  // The browser scrolls, too: to the position that it has saved itself, although the page hasn't grown yet, and to
  // keep the site's text below the widget in view.
  const onScroll = () => {
    if (Date.now() - changedAt > BROWSER_SCROLL_TIMEOUT_MS) stopRestoring()
    else restore()
  }
  stopRestoring = () => {
    sizeChanges.disconnect()
    clearTimeout(timer)
    removeEventListener('scroll', onScroll, true)
    stopRestoring = () => {}
  }
  const timer = setTimeout(stopRestoring, RESTORE_TIMEOUT_MS)
  sizeChanges.observe(widget)
  addEventListener('scroll', onScroll, { capture: true, passive: true })
  requestAnimationFrame(restore)
}

/** The element that scrolls when the shopper scrolls over the widget: the page or, on some sites, a part of it. */
function findScroller(widget: Element): Element {
  let outer = widget.parentElement
  while (outer && outer !== document.body) {
    const canScroll = /auto|scroll/.test(getComputedStyle(outer).overflowY)
    if (canScroll && outer.scrollHeight > outer.clientHeight) return outer
    outer = outer.parentElement
  }
  return document.scrollingElement ?? document.documentElement
}
