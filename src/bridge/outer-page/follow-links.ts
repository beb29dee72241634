import '../../tools/late-scripts'
import { inBackground } from '../../tools/in-background'
import { addUrl, hasSiteFields, isOwnState } from '../page/kept-routes'

/*
 * Follows the site's own links to the page with the shop, like "Shop" in the site's menu, while a bottle is open there.
 * The site's router believes that this page is open already: it ignores the link, or writes the link's URL into the
 * bottle's history entry. So this code adds an entry for the link before the router learns of the click:
 *
 *     products  >  bottle  >  products
 *
 * The shop then shows what the URL names. If the browser loads the page instead, it uses the same entry.
 */

/** The URL of the link that the shopper has just clicked, if this code has added an entry for it. */
let linkedUrl: string | undefined

const { pushState } = history
// Unlike an assignment, this doesn't fail on a site that has frozen `history`.
Reflect.set(history, 'pushState', (...args: Parameters<typeof pushState>) => {
  const [state, , url] = args
  // Some routers add an entry for the link themselves. It replaces ours, so that there aren't two.
  const hasEntry = linkedUrl && url && new URL(url, document.baseURI).href === linkedUrl
  const change = hasEntry && !isOwnState(state) ? history.replaceState : pushState
  change.apply(history, args)
})

/**
 * Follows links of the site to the page with the shop. `findShop` returns the shop's element, if this page has one.
 * `leaveScreen` is called before the new entry is added.
 */
export function followLinks(findShop: () => Element | undefined, leaveScreen: () => void) {
  const follow = (event: MouseEvent) => {
    linkedUrl = undefined
    const shop = findShop()
    const path = event.composedPath() as Partial<Element>[]
    const link = path.find((node): node is HTMLAnchorElement => node instanceof HTMLAnchorElement)
    // Our own links have their own code.
    const isOurs = path.some(node => node === shop || node.localName?.startsWith('pm-'))
    // A link that opens a menu isn't followed, nor is one that opens another tab.
    const isFollowed =
      link?.matches(':not([target], [download], [aria-expanded], [aria-haspopup])') &&
      !(event.ctrlKey || event.metaKey || event.shiftKey || event.altKey)
    if (!link || !shop || isOurs || !isFollowed || !hasSiteFields(history.state)) return
    const { href } = link
    // A shop without a frame adds the route of its first screen to the URL: "#/widget/…/containers".
    const currentUrl = location.href.replace(/#.*\/containers$/, '')
    const isSamePage = href.split('?')[0] === currentUrl.split(/[?#]/)[0]
    if (!isSamePage || href.includes('#') || href === currentUrl) return
    leaveScreen()
    addUrl(null, href)
    linkedUrl = href
    setTimeout(() => {
      // Otherwise the browser loads the page.
      if (!event.defaultPrevented) return
      dispatchEvent(new PopStateEvent('pm_step', history))
      const shopsStart = { top: 0, height: innerHeight / 2 }
      inBackground(import('./show-part').then(({ showPart }) => showPart(shop, shopsStart)))
    })
  }
  addEventListener('click', follow, true)
}
