import { findLastAct } from './last-act'

/** Ends the restoring that is under way. */
let stopRestoring = () => {}

/**
 * Scrolls the page until the widget's top is `oldTop` px below the window's top, as it was when the shopper left
 * this screen. At first the widget still has the height of another screen. So this is repeated each time that the
 * page's height changes, until the shopper does something or another screen shows.
 */
export function restoreScrollPosition(widget: Element, oldTop: number) {
  stopRestoring()
  const { innerWidth } = window
  const { href } = location
  const findTop = () => widget.getBoundingClientRect().top
  /** Where the widget's top was after the last `restore`. */
  let restoredTop: number | undefined
  /** How high the page was when this code last undid a scroll by the browser or the site. */
  let heightAtLastUndo: number | undefined
  const isOver = () =>
    findLastAct() === 'input' ||
    !widget.isConnected ||
    // In a window of another width, like on a phone that was turned, the old position shows something else.
    window.innerWidth !== innerWidth ||
    // On the same screen, a site's router may remove `pm_top`, or a widget may correct the URL. Only both changes
    // together mean another screen.
    (location.href !== href && Object(history.state).pm_top !== oldTop)
  const restore = () => {
    if (isOver()) return stopRestoring()
    const distance = findTop() - oldTop
    const scroller = findScroller(widget)
    // In Firefox, `scrollBy` wouldn't end the browser's own smooth scrolling.
    if (Math.abs(distance) >= 1)
      scroller.scrollTo({ top: scroller.scrollTop + distance, behavior: 'instant' })
    restoredTop = findTop()
  }
  const sizeChanges = new ResizeObserver(restore)
  const onScroll = () => {
    // The widget is where `restore` has put it: a slow phone reports this code's own scrolling late.
    if (restoredTop === undefined || Math.abs(findTop() - restoredTop) < 1) return
    // At each height of the page, the first scroll is by the browser or the site, and is undone. A second one is by the
    // shopper, for example with a screen reader, which sends no other event. But while a page loads, browsers scroll
    // several times.
    const { scrollHeight } = findScroller(widget)
    const isLoading = document.readyState !== 'complete'
    if (heightAtLastUndo === scrollHeight && !isLoading) return stopRestoring()
    heightAtLastUndo = scrollHeight
    restore()
  }
  // Otherwise the browser also scrolls to keep the site's text below the widget in view while the widget grows.
  const { style } = document.documentElement
  style.setProperty('overflow-anchor', 'none')
  stopRestoring = () => {
    style.removeProperty('overflow-anchor')
    sizeChanges.disconnect()
    removeEventListener('scroll', onScroll, true)
    stopRestoring = () => {}
  }
  sizeChanges.observe(widget)
  sizeChanges.observe(document.body)
  addEventListener('scroll', onScroll, { capture: true, passive: true })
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
