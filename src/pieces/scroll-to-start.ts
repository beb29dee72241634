import { isOurOutermostWindow } from '../bridge/page/main-window'
import { pellmoraWidget } from '../bridge/pellmora-widget'
import '../tools/late-scripts'
import { inBackground } from '../tools/in-background'
import { showInOuterPage } from './fit-to-visible-part'

/** In px: if less of a new screen is in view, the shopper may not notice it. */
const MIN_VISIBLE_HEIGHT = 480
/** Higher than any window: the element then begins at the top of what the shopper sees. */
const WHOLE_WINDOW = 100_000

/**
 * Shows a new screen from its top, even if the shopper had scrolled down on the last screen. On a phone, a screen
 * can name an element with `data-start` at which it begins instead.
 */
export function scrollToStart(screen: Element) {
  const start = matchMedia('(max-width: 767.9px)').matches && screen.querySelector('[data-start]')
  const beginning = start || screen
  const { top, height } = beginning.getBoundingClientRect()
  if (!isOurOutermostWindow()) {
    // A frame with a fixed height scrolls itself. A frame as high as its content can't, and only its surroundings
    // scroll.
    if (start || top < 0) scrollBy({ top, behavior: 'instant' })
    showInOuterPage(beginning, start ? WHOLE_WINDOW : Math.min(height, MIN_VISIBLE_HEIGHT))
  } else if (pellmoraWidget.init) {
    // In a merchant's page, the screen's top may be behind the site's header. If the screen begins further down,
    // the merchant's own content above it stays in view.
    const part = {
      top: top - screen.getBoundingClientRect().top,
      height: start ? WHOLE_WINDOW : 1,
    }
    const load = import('../bridge/outer-page/show-part')
    inBackground(load.then(({ showPart }) => showPart(screen, part)))
  } else if (top < 0) beginning.scrollIntoView({ behavior: 'instant' })
}
