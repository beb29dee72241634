import { isPageCovered } from '../pieces/layer'

/**
 * Calls `close`, which closes the page's panel, when the shopper presses Escape and no layer covers the
 * page. Call this before any layer opens. Its listener then runs before that of the layer, and still sees
 * the layer that the same key press closes.
 */
export function closeOnEscape(close: () => void) {
  document.addEventListener('keydown', event => {
    const isForPanel = !event.defaultPrevented && !event.isComposing && !isPageCovered()
    if (event.key === 'Escape' && isForPanel) close()
  })
}
