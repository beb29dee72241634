import { isRestoringPosition, showPart } from '../bridge/outer-page/show-part'
import { pellmoraWidget } from '../bridge/pellmora-widget'
import { findScreenStart } from './find-screen-start'

/**
 * Scrolls a merchant's page to a new screen in it, whose top may be behind the site's header, or so far down that the
 * shopper sees nothing new.
 */
export function showInlineScreen(screen: Element) {
  if (isRestoringPosition()) return
  const show = () => {
    const { start, height } = findScreenStart(screen)
    const top = start.getBoundingClientRect().top - screen.getBoundingClientRect().top
    return showPart(screen, { top, height })
  }
  show()
  const isProduct = findScreenStart(screen).start !== screen
  pellmoraWidget.scrollToProductStart = isProduct ? show : undefined
}
