import { isPageCovered } from '../pieces/layer'

/**
 * Escape closes what lies on top. When nothing covers the page, that is the panel in which it stands.
 * To be called before anything opens: a press that closes a layer is then seen here while it is open.
 */
export function closeOnEscape(close: () => void) {
  document.addEventListener('keydown', event => {
    const isFree = !event.defaultPrevented && !event.isComposing && !isPageCovered()
    if (event.key === 'Escape' && isFree) close()
  })
}
