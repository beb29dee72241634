import { isPageCovered } from '../pieces/layer'

/**
 * Closes the page's panel with `close` when the shopper presses Escape, unless a layer covers the page: then
 * Escape closes only that layer. Call this before any layer opens. Otherwise the layer's own listener would
 * run first, and the same key press would close the panel, too.
 */
export function closeOnEscape(close: () => void) {
  document.addEventListener('keydown', event => {
    const isForPanel = !event.defaultPrevented && !event.isComposing && !isPageCovered()
    if (event.key === 'Escape' && isForPanel) close()
  })
}
