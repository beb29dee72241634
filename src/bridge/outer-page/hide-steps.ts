/*
 * Hides some steps back and forward from the router of a merchant's site. For the router, the shop is one page of the
 * site. There the shopper has opened several things, each with a history entry of its own. `addUrl` gives these entries
 * two numbers, `pmSite`: that of the site's page, and their own.
 *
 *     page:      shop                                          >  about us
 *     entries:   products [5]  >  bottle [5, 8]  >  cart [5, 3]  >  about us
 *
 * After a step from the cart to the bottle, the router would show its page anew, and the shop would load again. As both
 * entries have the 5, only our own code learns of this step.
 */

/** Returns the current entry's two numbers: that of the site's page, with the page's path, and its own. */
function readNumbers() {
  const [page, own] = Object(history.state).pmSite ?? []
  // A site's router may copy an entry's state into an entry for another page.
  return [page && page + location.pathname, own]
}

/** The numbers of the current entry. After a step, `history.state` is already that of the next entry. */
let numbers = readNumbers()

let isCopied = false
/**
 * Whether the site has just added the current entry, for example for its open menu, with a copy of our entry's state.
 */
export const isCopiedEntry = () => isCopied

for (const name of ['pushState', 'replaceState'] as const) {
  const change = history[name]
  // Unlike an assignment, this doesn't fail on a site that has frozen `history`.
  Reflect.set(history, name, (...args: Parameters<typeof change>) => {
    change.apply(history, args)
    const [, own] = readNumbers()
    if (name === 'pushState') isCopied = own !== undefined && own === numbers[1]
    numbers = readNumbers()
  })
}

// In Chromium, listeners for this event run in the order in which they were added. So this script has to run before
// the site's router. In other browsers, `capture` is enough.
addEventListener(
  'popstate',
  event => {
    const [pageBefore, ownBefore] = numbers
    numbers = readNumbers()
    isCopied = false
    const [page, own] = numbers
    // If their own numbers are the same, the site has added one of the two entries, with a copy of the other one's
    // state. The router must learn of steps between them.
    if (!page || page !== pageBefore || own === ownBefore) return
    event.stopImmediatePropagation()
    dispatchEvent(new PopStateEvent('pm_step', event))
  },
  true,
)
