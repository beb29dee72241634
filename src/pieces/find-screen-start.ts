/** In px: higher than any window, so that the screen's start is at the top of what the shopper sees. */
const WHOLE_WINDOW = 100_000

/**
 * Finds where a new screen begins, and how much of it must be in view. On a phone, a screen with a `data-start`
 * begins there and fills the window.
 */
export function findScreenStart(screen: Element, minHeight: number) {
  const start = matchMedia('(max-width: 767.9px)').matches && screen.querySelector('[data-start]')
  return start
    ? { start, height: WHOLE_WINDOW }
    : { start: screen, height: Math.min(screen.clientHeight, minHeight) }
}
