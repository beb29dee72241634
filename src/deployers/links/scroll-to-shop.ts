import { countInputs, findLastAct } from '../../bridge/outer-page/last-act'
import { showPart } from '../../bridge/outer-page/show-part'
import { pellmoraWidget } from '../../bridge/pellmora-widget'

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
  const headerHeight = parseFloat(getComputedStyle(document.documentElement).scrollPaddingTop) || 0
  const top = () => start.getBoundingClientRect().top - headerHeight
  if (!wasPageTooShort && top() > -1 && top() < innerHeight / 4) return true
  start.scrollIntoView({ behavior: 'instant' })
  wasPageTooShort = top() > 1
  return !wasPageTooShort
}

/**
 * Scrolls to the shop's start for a product that has appeared there. After a step back or forward, the page
 * returns to its old position instead.
 */
export function scrollToProduct(shop: Element) {
  if (findLastAct() !== 'step' && !scrollToShop()) scrollToShopWhenPossible(shop)
}

/**
 * Scrolls to the shop's start as soon as the page is long enough. After a link to a product, the shopper would
 * otherwise see only what the site has above the shop.
 */
export function scrollToShopWhenPossible(shop: Element) {
  scrollWhenPossible(shop, scrollToShop)
}

/** Does the same after a link to a wine club or an event: scrolls to the element that shows it. */
export function scrollToElementWhenPossible(element: Element) {
  const quarter = innerHeight / 4
  if (element.getBoundingClientRect().top < quarter) return
  // While the element is empty, the site's header could cover all of it.
  const show = () =>
    element.clientHeight > quarter && showPart(element, { top: 0, height: innerHeight })
  scrollWhenPossible(element, show)
}

/**
 * Pages grow while they load. So this calls `scroll` at once and after each change of the element's size, until
 * `scroll` returns true, or until the shopper does something.
 *
 * After a step back, the page returns to its old position instead, which is in the history entry.
 */
function scrollWhenPossible(element: Element, scroll: () => boolean) {
  if ('pm_top' in Object(history.state)) return
  const inputCount = countInputs()
  const sizeChanges = new ResizeObserver(() => {
    if (countInputs() !== inputCount || scroll()) sizeChanges.disconnect()
  })
  sizeChanges.observe(element)
}
