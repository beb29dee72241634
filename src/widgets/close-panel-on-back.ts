import { errorLog } from '../bridge/page/log'
import '../tools/late-scripts'
import { inBackground } from '../tools/in-background'

export type FindTopPanel = () => { close(): void } | undefined

/**
 * In ms. So soon after a panel has opened, a step back doesn't close the panel, unless the browser says that it
 * was the shopper's. Otherwise it may be the site's menu, which removes its own history entry when it closes.
 */
export const STEP_BACK_GRACE_MS = 500

const isChrome = () => /Chrome\//.test(navigator.userAgent)

/**
 * Makes the browser's back button close the topmost panel instead of leaving the page: on a phone a panel
 * fills the whole screen.
 *
 * Returns a function that must be called whenever a panel opens.
 */
export function closePanelOnBack(findTopPanel: FindTopPanel): () => void {
  if (!globalThis.navigation) {
    const loadScript = async () =>
      (await import('./close-panel-on-pop-state')).closePanelOnPopState(findTopPanel)
    inBackground(loadScript())
    // If the script couldn't be loaded, each panel that opens tries again.
    return () =>
      void loadScript().then(
        panelOpened => panelOpened(),
        reason => errorLog('The back button closes no panel:', reason),
      )
  }
  let openedAt = 0
  navigation.addEventListener('navigate', event => {
    const { navigationType, userInitiated, cancelable } = event
    const panel = findTopPanel()
    // Steps back by the site's own scripts are not cancelled. Only Chrome reports who has stepped back.
    const isByShopper = userInitiated || (!isChrome() && Date.now() - openedAt > STEP_BACK_GRACE_MS)
    if (!panel || !cancelable || !isByShopper || navigationType !== 'traverse') return
    event.preventDefault()
    panel.close()
  })
  return () => {
    openedAt = Date.now()
  }
}
