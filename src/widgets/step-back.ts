import { routesIn } from '../bridge/page/kept-routes'
import { isRecord, sameContent } from '../tools/same-content'

type Topmost = () => { close(): void } | undefined

/** A site's own menu may take its entry away when the cart opens from it: so long that may take, in ms. */
const SETTLED = 500

/** Others say of no step that it was the shopper's own. */
const tellsWhoSteps = () => /Chrome\//.test(navigator.userAgent)

/**
 * On a phone a panel is the whole screen: the browser's back button leaves that, and not what it covers.
 * Returns what has to be called whenever a panel opens.
 */
export function closeByStepBack(topmost: Topmost): () => void {
  if (!globalThis.navigation) return giveEntries(topmost)
  let openedAt = 0
  navigation.addEventListener('navigate', event => {
    const { navigationType, userInitiated, cancelable } = event
    const panel = topmost()
    // A site's own scripts step back as they like.
    const isHers = userInitiated || (!tellsWhoSteps() && Date.now() - openedAt > SETTLED)
    if (!panel || !cancelable || !isHers || navigationType !== 'traverse') return
    event.preventDefault()
    panel.close()
  })
  return () => {
    openedAt = Date.now()
  }
}

/**
 * Where a step can't be held back, an open panel has an entry of its own, which looks like the page's. It
 * stays when the panel is closed in another way, because to take it away could take what the page has just
 * added: who steps back from it goes on at once to where she meant to be.
 */
function giveEntries(topmost: Topmost) {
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
  return () => void setTimeout(add, SETTLED)
}

function entryHere(): { href: string; state: unknown } | undefined {
  const { pm_under } = Object(history.state)
  // Whoever has written over the entry may have kept what was in it.
  return pm_under?.href === location.href ? pm_under : undefined
}
