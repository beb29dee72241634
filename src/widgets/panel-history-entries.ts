import { routesIn } from '../bridge/page/kept-routes'
import { isRecord, sameContent } from '../tools/same-content'
import { type FindTopPanel, SETTLE_TIME } from './close-panel-on-back'

let addEntry: (() => void) | undefined

/**
 * Where a step can't be held back, an open panel has an entry of its own, which looks like the page's. It
 * stays when the panel is closed in another way, because to take it away could take what the page has just
 * added: who steps back from it goes on at once to where she meant to be.
 *
 * Returns what gives the topmost panel its entry. The steps are listened to once, however often it is asked.
 */
export function addHistoryEntries(topmost: FindTopPanel): () => void {
  addEntry ??= listenToSteps(topmost)
  return addEntry
}

function listenToSteps(topmost: FindTopPanel) {
  let last = entryHere()
  const add = () => {
    const { state } = history
    // A router's list or text has no room for more.
    const hasRoom = !state || isRecord(state) || routesIn(state)
    if (!topmost() || entryHere() || !hasRoom) return
    const pm_under = { href: location.href, state }
    history.pushState({ ...(isRecord(state) && state), pm_routes: routesIn(state), pm_under }, '')
    last = pm_under
  }
  addEventListener('popstate', () => {
    const left = last
    last = entryHere()
    if (!left || last) return
    const panel = topmost()
    panel?.close()
    if (panel) add()
    else if (location.href === left.href && sameContent(history.state, left.state)) history.back()
  })
  return () => void setTimeout(add, SETTLE_TIME)
}

function entryHere(): { href: string; state: unknown } | undefined {
  const { pm_under } = Object(history.state)
  // Whoever has written over the entry may have kept what was in it.
  return pm_under?.href === location.href ? pm_under : undefined
}
