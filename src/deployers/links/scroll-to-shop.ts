import { getCurrentURL } from '../../bridge/page/page-address'
import { pellmoraWidget } from '../../bridge/pellmora-widget'
import { translate } from '../../bridge/store-site-url'
import { decodePercentEscapes } from '../../tools/decode-percent-escapes'

/** How long to wait until the page is long enough to scroll to the shop, in ms. */
const PAGE_GROWTH_TIMEOUT_MS = 3000

/** How long after a step back or forward a product may take to load, in ms. */
const STEP_TIMEOUT_MS = 5000

/**
 * The ids of the elements with which the shop can begin. The page scrolls to the first of them that exists:
 * on a site with several stores, this is the element with the chosen store's name.
 */
const SHOP_START_IDS = [
  'pellmora-multi-store-picker-current-store-iframe',
  'pellmora-store-front-iframe-container',
  'pellmora-store-front-container',
  'pellmora-portfolio-inner-container',
]

/** Whether the page's address names a product or a list of products, and not only the page with the shop. */
export function hasProductsInUrl(merchantId: string): boolean {
  const route = translate(merchantId, getCurrentURL())
  const inHash = /#\/widget\/\w+\/(search|product|containers\?)/
  return (
    route !== `/widget/${merchantId}/containers` || inHash.test(decodePercentEscapes(location.hash))
  )
}

/** Whether the page was too short for the last call of `scrollToShop`. */
let wasPageTooShort = false

/**
 * Scrolls to the shop's start, unless it is already near the window's top. Returns false if the page is still
 * too short for that.
 */
function scrollToShop(): boolean {
  if (pellmoraWidget.scrollToProductStart) return pellmoraWidget.scrollToProductStart()
  const start = SHOP_START_IDS.map(id => document.getElementById(id)).find(Boolean)
  if (!start) return true
  const coveredHeight = parseFloat(getComputedStyle(document.documentElement).scrollPaddingTop) || 0
  const top = () => start.getBoundingClientRect().top - coveredHeight
  if (!wasPageTooShort && top() > -1 && top() < innerHeight / 4) return true
  start.scrollIntoView({ behavior: 'instant' })
  wasPageTooShort = top() > 1
  return !wasPageTooShort
}

let steppedAt = Number.NEGATIVE_INFINITY
addEventListener('popstate', () => {
  steppedAt = Date.now()
})

/**
 * Scrolls to the shop's start for a product that has appeared there. After a step back or forward, the page
 * returns to its old position instead.
 */
export function scrollToProduct(shop: Element) {
  if (Date.now() - steppedAt > STEP_TIMEOUT_MS && !scrollToShop()) scrollToShopWhenPossible(shop)
}

/**
 * Scrolls to the shop's start as soon as the page is long enough: pages grow while they load. After a link to
 * a product, the shopper would otherwise see only what the site has above the shop.
 *
 * After a step back, the page returns to its old position instead, which is in the history entry.
 */
export function scrollToShopWhenPossible(shop: Element) {
  if ('pm_top' in Object(history.state)) return
  const until = Date.now() + PAGE_GROWTH_TIMEOUT_MS
  const sizeChanges = new ResizeObserver(() => {
    if (Date.now() > until || scrollToShop()) sizeChanges.disconnect()
  })
  sizeChanges.observe(shop)
}
