import { isPageCovered } from '../pieces/layer'

/**
 * Calls `close` when the shopper presses Escape. If a pop-up covers the page, Escape closes only the pop-up.
 * Call this function before the first pop-up opens: otherwise one key press would close both.
 */
export function closeOnEscape(close: () => void) {
  document.addEventListener('keydown', event => {
    const isForPage = !event.defaultPrevented && !event.isComposing && !isPageCovered()
    if (event.key === 'Escape' && isForPage) close()
  })
}
