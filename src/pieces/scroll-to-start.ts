import { isOurTopWindow } from '../bridge/page/main-window'

/** In px: if less of a new screen is in view, the shopper may not notice it. */
const MIN_VISIBLE_HEIGHT = 480

/** Shows a new screen from its top, even if the shopper had scrolled down on the last screen. */
export function scrollToStart(screen: Element) {
  // If the screen's top isn't above the window, nothing scrolls: a merchant's page can have content above the
  // screen.
  if (screen.getBoundingClientRect().top < 0) screen.scrollIntoView({ behavior: 'instant' })
  else if (!isOurTopWindow() && document.hasFocus()) scrollOuterPage(screen)
}

/**
 * Scrolls the page around this frame if too little of the new screen is in view. A frame that is as high as
 * its content never scrolls itself, and learns only from an observer which part of it is visible. Call this
 * only after a tap in this frame, not if the merchant's page has changed the screen.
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
