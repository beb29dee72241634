/*
 * Hides steps from the router of a merchant's site. For a router, the shop is one page of the site. The shopper has
 * opened several things there, each with a history entry of its own:
 *
 *     site's entry:    shop                                   >  about us
 *     our entries:     products  >  bottle  >  bottle, cart open
 *
 * After a step from "cart open" to "bottle", a router would show its page anew, and the shop would load again.
 * So only our own code learns of steps between entries over the same entry of the site: `addUrl` marks them.
 */

/** Returns what the current entry has in common with the others over the same entry of the site, and its own number. */
function readMark() {
  const [siteEntry, own] = Object(history.state).pmSite ?? []
  // A site's router may copy an entry's state into an entry for another page.
  return [siteEntry && siteEntry + location.pathname, own]
}

/** The mark of the current entry. After a step, `history.state` is already that of the next entry. */
let mark = readMark()

let isCopied = false
/** Whether the site has added the current entry with a copy of our entry's state, for example for its open menu. */
export const isCopiedEntry = () => isCopied

for (const name of ['pushState', 'replaceState'] as const) {
  const change = history[name]
  // Unlike an assignment, this doesn't fail on a site that has frozen `history`.
  Reflect.set(history, name, (...args: Parameters<typeof change>) => {
    change.apply(history, args)
    const [, own] = readMark()
    if (name === 'pushState') isCopied = own !== undefined && own === mark[1]
    mark = readMark()
  })
}

// In Chromium, listeners for this event run in the order in which they were added. So this script has to run before
// the site's router. In other browsers, `capture` is enough.
addEventListener(
  'popstate',
  event => {
    const [leftSiteEntry, leftOwn] = mark
    mark = readMark()
    isCopied = false
    const [siteEntry, own] = mark
    // If their own numbers are the same, the site has added one of both entries, with a copy of the other one's state.
    if (!siteEntry || siteEntry !== leftSiteEntry || own === leftOwn) return
    event.stopImmediatePropagation()
    dispatchEvent(new PopStateEvent('pm_step', event))
  },
  true,
)
