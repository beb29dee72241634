import { isOurOutermostWindow } from '../bridge/page/main-window'
import { pellmoraWidget } from '../bridge/pellmora-widget'
import '../tools/late-scripts'
import { inBackground } from '../tools/in-background'
import { loadVisiblePart } from './fit-to-visible-part'

/**
 * Shows a new screen from its top, even if the shopper had scrolled down on the last screen. On a phone, a screen
 * can name an element with `data-start` at which it begins instead.
 */
export function scrollToStart(screen: Element) {
  if (!isOurOutermostWindow())
    inBackground(loadVisiblePart().then(({ showScreen }) => showScreen(screen)))
  else if (pellmoraWidget.init)
    inBackground(import('./show-inline-screen').then(script => script.showInlineScreen(screen)))
  else if (screen.getBoundingClientRect().top < 0) screen.scrollIntoView({ behavior: 'instant' })
}
