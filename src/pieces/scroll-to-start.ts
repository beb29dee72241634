import { isOurOutermostWindow } from '../bridge/page/main-window'

/** In px: if less of a new screen is in view, the shopper may not notice it. */
const MIN_VISIBLE_HEIGHT = 480

/** Shows a new screen from its top, even if the shopper had scrolled down on the last screen. */
export function scrollToStart(screen: Element) {
  // This window scrolls only if the screen begins above it. If the screen begins further down, a merchant's own
  // content may be above the screen, and should stay in view.
  if (screen.getBoundingClientRect().top < 0) screen.scrollIntoView({ behavior: 'instant' })
  else if (!isOurOutermostWindow() && document.hasFocus()) scrollOuterPage(screen)
}

/**
 * Scrolls the merchant's page if the new screen's top, or too much below it, is out of view. Call this only
 * after a tap in our frame: the merchant's page must not jump by itself. Only an observer can tell how much of
 * a frame is in view.
 */
function scrollOuterPage(screen: Element) {
  const observer = new IntersectionObserver(([entry]) => {
    observer.disconnect()
    const { intersectionRect: visible, boundingClientRect: whole } = entry!
    if (visible.top > whole.top || visible.height < Math.min(whole.height, MIN_VISIBLE_HEIGHT) - 1)
      screen.scrollIntoView({ behavior: 'instant' })
  })
  observer.observe(screen)
}
