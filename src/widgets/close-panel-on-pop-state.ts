import { routesIn } from '../bridge/page/kept-routes'
import { isRecord, sameContent } from '../tools/same-content'
import { type FindTopPanel, STEP_BACK_GRACE_MS } from './close-panel-on-back'

let onPanelOpened: (() => void) | undefined

/**
 * For browsers in which a page can't cancel a step back. Returns a function to call whenever a panel opens: it
 * adds a second history entry with the page's address. A step back then leads from this entry to the page's
 * own, so the page stays, and the panel closes.
 *
 * If the panel is closed in another way, our entry stays, because the page may have added an entry of its own
 * since. When the shopper later steps back from our entry, a second step back follows at once.
 */
export function closePanelOnPopState(findTopPanel: FindTopPanel): () => void {
  onPanelOpened ??= createPanelOpenedHandler(findTopPanel)
  return onPanelOpened
}

function createPanelOpenedHandler(findTopPanel: FindTopPanel) {
  let lastEntry = findPreviousPageEntry()
  const addEntry = () => {
    const { state } = history
    // If a site's router keeps an array or a text as the state, the entry can't be marked as ours.
    const canMark = !state || isRecord(state) || routesIn(state)
    if (!findTopPanel() || findPreviousPageEntry() || !canMark) return
    const pm_under = { href: location.href, state }
    history.pushState({ ...(isRecord(state) && state), pm_routes: routesIn(state), pm_under }, '')
    lastEntry = pm_under
  }
  addEventListener('popstate', () => {
    const leftEntry = lastEntry
    lastEntry = findPreviousPageEntry()
    // Only a step back from one of our entries closes a panel.
    if (!leftEntry || lastEntry) return
    const panel = findTopPanel()
    panel?.close()
    // Another panel may still be open, and needs an entry, too.
    if (panel) addEntry()
    else if (location.href === leftEntry.href && sameContent(history.state, leftEntry.state))
      history.back()
  })
  return () => void setTimeout(addEntry, STEP_BACK_GRACE_MS)
}

/**
 * If the browser is at a history entry of ours, returns the address and the state of the entry before it, which
 * is the page's own. Our entry keeps both as `pm_under`.
 */
function findPreviousPageEntry(): { href: string; state: unknown } | undefined {
  const { pm_under } = Object(history.state)
  // A site's router may have copied our mark into its own entry: then the address differs.
  return pm_under?.href === location.href ? pm_under : undefined
}
