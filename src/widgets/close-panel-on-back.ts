import { errorLog } from '../bridge/page/log'
import '../tools/late-scripts'
import { inBackground } from '../tools/in-background'

export type FindTopPanel = () => { close(): void } | undefined

/** A site's own menu may take its entry away when the cart opens from it: so long that may take, in ms. */
export const SETTLE_TIME = 500

/** Others say of no step that it was the shopper's own. */
const tellsWhoSteps = () => /Chrome\//.test(navigator.userAgent)

/**
 * On a phone a panel is the whole screen: the browser's back button leaves that, and not what it covers.
 * Returns what has to be called whenever a panel opens.
 */
export function closePanelOnBack(topmost: FindTopPanel): () => void {
  if (!globalThis.navigation) {
    const bring = async () => (await import('./panel-history-entries')).addHistoryEntries(topmost)
    inBackground(bring())
    // Each panel that opens asks again for a script that got lost on the way.
    return () =>
      void bring().then(
        add => add(),
        reason => errorLog('The back button closes no panel:', reason),
      )
  }
  let openedAt = 0
  navigation.addEventListener('navigate', event => {
    const { navigationType, userInitiated, cancelable } = event
    const panel = topmost()
    // A site's own scripts step back as they like.
    const isHers = userInitiated || (!tellsWhoSteps() && Date.now() - openedAt > SETTLE_TIME)
    if (!panel || !cancelable || !isHers || navigationType !== 'traverse') return
    event.preventDefault()
    panel.close()
  })
  return () => {
    openedAt = Date.now()
  }
}
