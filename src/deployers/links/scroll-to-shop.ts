import { getCurrentURL } from '../../bridge/page/page-address'
import { translate } from '../../bridge/store-site-url'
import { decodeEscapes } from '../../tools/decode-escapes'

/** Pages grow while they load: so long, in ms, one may take to be as high as it has to be. */
const GROWING = 3000

/** Where the shop begins in a merchant's page: a site with several stores says above it which one it is. */
const STARTS = [
  'pellmora-multi-store-picker-current-store-iframe',
  'pellmora-store-front-iframe-container',
  'pellmora-store-front-container',
  'pellmora-portfolio-inner-container',
]

/** Whether the page's address leads to bottles, and not only to the page. */
export function isLinkIntoShop(merchantId: string): boolean {
  const route = translate(merchantId, getCurrentURL())
  const inHash = /#\/widget\/\w+\/(search|product|containers\?)/
  return route !== `/widget/${merchantId}/containers` || inHash.test(decodeEscapes(location.hash))
}

/** Whether the page ended too early to bring the shop's start to the top of the window. */
let isCut = false

/**
 * Scrolls to the shop's start, unless that can be seen already. Answers false while the page is not high
 * enough for it.
 */
export function scrollToShop(): boolean {
  const start = STARTS.map(id => document.getElementById(id)).find(Boolean)
  if (!start) return true
  const covered = parseFloat(getComputedStyle(document.documentElement).scrollPaddingTop) || 0
  const top = () => start.getBoundingClientRect().top - covered
  if (!isCut && top() > -1 && top() < innerHeight / 4) return true
  start.scrollIntoView({ behavior: 'instant' })
  isCut = top() > 1
  return !isCut
}

/** For who comes by a link to bottles, and would see only what the site has above them. */
export function scrollToGrowingShop(shop: Element) {
  const until = Date.now() + GROWING
  const growth = new ResizeObserver(() => {
    if (Date.now() > until || scrollToShop()) growth.disconnect()
  })
  growth.observe(shop)
}
