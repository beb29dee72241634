import { isOurOutermostWindow } from '../bridge/page/main-window'

/** In px: if less of a new screen is in view, the shopper may not notice it. */
const MIN_VISIBLE_HEIGHT = 480

/** Shows a new screen from its top, even if the shopper had scrolled down on the last screen. */
export function scrollToStart(screen: Element) {
  // Never scrolls down: a merchant's page can have other content above the screen.
  if (screen.getBoundingClientRect().top < 0) screen.scrollIntoView({ behavior: 'instant' })
  else if (!isOurOutermostWindow() && document.hasFocus()) scrollOuterPage(screen)
}

/**
 * Scrolls the merchant's page if too little of the new screen is in view. Only an observer tells how much that
 * is, because our frame can be higher than the window. Call this only after a tap in this frame, not if the
 * merchant's page has changed the screen.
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
