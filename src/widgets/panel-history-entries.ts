import { routesIn } from '../bridge/page/kept-routes'
import { isRecord, sameContent } from '../tools/same-content'
import { type FindTopPanel, SITE_STEP_BACK_MS } from './close-panel-on-back'

let onPanelOpened: (() => void) | undefined

/**
 * For browsers in which a page can't cancel a step back. An open panel adds a history entry with the page's
 * own address, so that a step back leaves only this entry, and closes the panel.
 *
 * The entry stays if the panel is closed in another way, because removing it could remove an entry that the
 * page has just added. When the shopper steps back from it later, a second step back follows at once.
 */
export function startHistoryEntries(findTopPanel: FindTopPanel): () => void {
  onPanelOpened ??= listenToBackSteps(findTopPanel)
  return onPanelOpened
}

function listenToBackSteps(findTopPanel: FindTopPanel) {
  let lastEntry = findPageEntryBelow()
  const addEntry = () => {
    const { state } = history
    // If a site's router keeps an array or a text as the state, the entry can't be marked as ours.
    const canMark = !state || isRecord(state) || routesIn(state)
    if (!findTopPanel() || findPageEntryBelow() || !canMark) return
    const pm_under = { href: location.href, state }
    history.pushState({ ...(isRecord(state) && state), pm_routes: routesIn(state), pm_under }, '')
    lastEntry = pm_under
  }
  addEventListener('popstate', () => {
    const leftEntry = lastEntry
    lastEntry = findPageEntryBelow()
    if (!leftEntry || lastEntry) return
    const panel = findTopPanel()
    panel?.close()
    if (panel) addEntry()
    else if (location.href === leftEntry.href && sameContent(history.state, leftEntry.state))
      history.back()
  })
  return () => void setTimeout(addEntry, SITE_STEP_BACK_MS)
}

/**
 * If the browser is at a history entry of ours, the address and the state of the page's own entry below it.
 * Our entry keeps them as `pm_under`.
 */
function findPageEntryBelow(): { href: string; state: unknown } | undefined {
  const { pm_under } = Object(history.state)
  // A site's router may have copied our mark into its own entry: then the address differs.
  return pm_under?.href === location.href ? pm_under : undefined
}
