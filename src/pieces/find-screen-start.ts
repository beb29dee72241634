/** In px: higher than any window, so that the screen's start is at the top of what the shopper sees. */
const WHOLE_WINDOW = 100_000

/** In px: if less of a new screen is in view, the shopper may not notice it. */
const MIN_SCREEN_HEIGHT = 480

/**
 * Finds where a new screen begins, and how much of it must be in view. On a phone, a screen with a `data-start`
 * begins there and fills the window.
 */
export function findScreenStart(screen: Element) {
  const start = matchMedia('(max-width: 767.9px)').matches && screen.querySelector('[data-start]')
  return start
    ? { start, height: WHOLE_WINDOW }
    : { start: screen, height: Math.min(screen.clientHeight, MIN_SCREEN_HEIGHT) }
}
