import { routesIn } from '../bridge/page/kept-routes'
import { isRecord, sameContent } from '../tools/same-content'
import { type FindTopPanel, STEP_BACK_GRACE_MS } from './close-panel-on-back'

let onPanelOpened: (() => void) | undefined

/**
 * For browsers in which a page can't cancel a step back. Returns a function to call whenever a panel opens: it
 * adds a second history entry with the page's URL. A step back then only leaves this entry, and the panel
 * closes.
 *
 * If the panel is closed in another way, its entry stays in the history. When the shopper later goes back from
 * this entry, nothing on the page changes, so this code goes back once more.
 */
export function closePanelOnPopState(findTopPanel: FindTopPanel): () => void {
  onPanelOpened ??= watchStepsBack(findTopPanel)
  return onPanelOpened
}

function watchStepsBack(findTopPanel: FindTopPanel) {
  let lastEntry = findEntryBeforePanel()
  const addEntry = () => {
    const { state } = history
    // If a site's router keeps an array or a text as the entry's state, we can't add our fields to it.
    const canMark = !state || isRecord(state) || routesIn(state)
    if (!findTopPanel() || findEntryBeforePanel() || !canMark) return
    const pm_under = { href: location.href, state }
    history.pushState({ ...(isRecord(state) && state), pm_routes: routesIn(state), pm_under }, '')
    lastEntry = pm_under
  }
  addEventListener('popstate', () => {
    const leftEntry = lastEntry
    lastEntry = findEntryBeforePanel()
    // A panel closes only after a step back from a history entry that was added for a panel.
    if (!leftEntry || lastEntry) return
    const panel = findTopPanel()
    panel?.close()
    // Another panel may be open below the closed one. It needs a history entry for the next step back.
    if (panel) addEntry()
    else if (location.href === leftEntry.href && sameContent(history.state, leftEntry.state))
      history.back()
  })
  return () => void setTimeout(addEntry, STEP_BACK_GRACE_MS)
}

/** If the current history entry was added for a panel, returns the page's own entry before it. */
function findEntryBeforePanel(): { href: string; state: unknown } | undefined {
  const { pm_under } = Object(history.state)
  // A site's router may copy the state of a panel's entry into a new entry with another URL.
  return pm_under?.href === location.href ? pm_under : undefined
}
