import { isOutermost } from '../bridge/page/main-window'

/** Whoever sees less of a new screen, in px, would not know that it is there. */
const SEEN = 480

/** Begins a new screen at its top, however far the shopper had scrolled the one before. */
export function scrollToStart(screen: Element) {
  // In a merchant's page there may be more above ours: what is in sight stays where it is.
  if (screen.getBoundingClientRect().top < 0) screen.scrollIntoView({ behavior: 'instant' })
  else if (!isOutermost() && document.hasFocus()) showInOuterPage(screen)
}

/**
 * A frame as high as what it shows is never scrolled itself, and can only ask what is seen of it. It
 * moves the page around it for whoever has tapped here, not when that page itself has led her on.
 */
function showInOuterPage(screen: Element) {
  const sight = new IntersectionObserver(([entry]) => {
    sight.disconnect()
    const { intersectionRect: seen, boundingClientRect: whole } = entry!
    if (seen.top > whole.top || seen.height < Math.min(whole.height, SEEN) - 1)
      screen.scrollIntoView({ behavior: 'instant' })
  })
  sight.observe(screen)
}
