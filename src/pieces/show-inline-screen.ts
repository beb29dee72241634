import { isRestoringPosition, showPart } from '../bridge/outer-page/show-part'
import { pellmoraWidget } from '../bridge/pellmora-widget'
import { findScreenStart } from './find-screen-start'

/**
 * Scrolls a merchant's page to a new screen in it, whose top may be behind the site's header. If the screen begins
 * further down, the merchant's own content above it stays in view.
 */
export function showInlineScreen(screen: Element) {
  if (isRestoringPosition()) return
  const show = () => {
    const { start, height } = findScreenStart(screen, 1)
    const top = start.getBoundingClientRect().top - screen.getBoundingClientRect().top
    return showPart(screen, { top, height })
  }
  show()
  const isProduct = findScreenStart(screen, 1).start !== screen
  pellmoraWidget.scrollToProductStart = isProduct ? show : undefined
}
