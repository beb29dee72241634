/*
 * Runs a small shop site that switches its own pages without reloading and hosts the storefront
 * and cart widgets. The address decides the store and the page: `route` builds the page's markup,
 * both at the start and on each navigation. The shop can be opened from two sides, by `route` once
 * the widget has its parameters, or by the ready handler if the shop page is showing by then. The
 * cart widget is made once per ready event, outside the part that `route` rebuilds.
 */
import type { pageUtils } from '../../src/bridge/page/page-utils'
import type { PellmoraWidget } from '../../src/bridge/pellmora-widget'
import type { WIDGETS } from '../../src/pages/widgets'

/** The bundle stands in the page before this script. */
type Bundle = PellmoraWidget & typeof WIDGETS & { utils: ReturnType<typeof pageUtils> }
const pmw = (globalThis as unknown as { pellmoraWidget: Bundle }).pellmoraWidget

const address = new URLSearchParams(location.search)
const isNewport = address.get('store') === 'newport'
const STORE = isNewport ? '64b0c7d1e2f3a4b5c6d7e802' : '64b0c7d1e2f3a4b5c6d7e801'
/** Newport likes it dark. */
const HARBOUR = {
  pm_yellow: '#f2c14e',
  pm_main_alt: '#f2c14e',
  pm_header: '#14242b',
  pm_black: '#1b3038',
  pm_background_alt: '#9fb4bb',
}

const one = (selector: string) => document.querySelector(selector) as HTMLElement

/** This site's own pages. Like many, it builds them anew each time. */
const PAGES: Record<string, () => void> = {
  shop() {
    one('#page').innerHTML = '<section id="shop"></section>'
    // Without parameters the section stays empty for now, and the ready handler opens the shop in
    // it.
    if (pmw.initParams) openShop()
  },
  visit() {
    one('#page').innerHTML = `<article>
      <h1>Good bottles from people we know.</h1>
      <p>Two shops on the bay, forty growers we visit every year, and somebody behind the counter who has tasted it. <a href="#hours">Our hours</a></p>
      <img src="http://127.0.0.1:3001/pictures/storefront/providence.svg" alt="">
      <h2 id="hours">Open every day from ten to ten</h2>
    </article>`
  },
}

function showCart(isOpen: boolean) {
  one('#cart').toggleAttribute('inert', !isOpen)
}

let shown: string | undefined
function route() {
  const page = new URLSearchParams(location.search).get('page') ?? 'shop'
  // A jump to `#hours` also fires `popstate`. The page's name is unchanged then, so returning here
  // keeps the markup and the scroll position.
  if (page === shown) return
  shown = page
  PAGES[page]?.()
}

function openShop() {
  const settings = {
    merchant_id: STORE,
    enable_dynamic_height: !address.has('own-scroller'),
    show_top_menu: true,
    show_search_box: true,
    show_policies: true,
    show_check_availability_button: true,
    show_subscribe_to_back_to_stock: true,
    store_front_url: location.origin + location.pathname,
  }
  const isInline = location.pathname.includes('inline')
  const Shop = isInline ? pmw.StoreFrontInlineWidget : pmw.StoreFrontWidget
  const shop = new Shop('shop', settings)
  // With `own-scroller` in the address the shop keeps this fixed height and scrolls inside it.
  // Otherwise the height follows the widget's `innerHeightChanged` events below.
  if (!settings.enable_dynamic_height) one('#shop').style.height = '70vh'
  shop.on('innerHeightChanged', height => {
    if (settings.enable_dynamic_height) one('#shop').style.height = `${height}px`
  })
  shop.on('checkAvailabilityInOtherLocations', async ({ product }) => {
    const config = await pmw.utils.resource_storage.fetchWebConfig('tarrow-finch')
    // Configs without a merchant add an empty array, which `flatMap` drops, so the list has no
    // gaps.
    const stores = config?.merchant_configs?.flatMap(({ merchant }) => merchant ?? []) ?? []
    new pmw.CheckStoreAvailabilityWidget(product, STORE, stores).checkAvailability(
      ({ merchant, product }) => {
        const town = merchant.id === STORE ? '' : '?store=newport'
        location.href = `${location.pathname}${town || '?'}&product-id=${product.id}`
      },
    )
  })
  shop.on('openEvent', ({ event_id }) => alert(`The event ${event_id}`))
}

window.pellmoraWidgetInit = () => {
  pmw.init?.({ api_key: 'tarrow-finch' })
}

window.addEventListener('PM_pellmoraWidgetReady', async () => {
  const { color_scheme, remote_function, resource_storage } = pmw.utils
  remote_function.register('StroeFront_scrollToTop', async () => one('#shop')?.scrollIntoView())
  // The callback uses `cart`, which is assigned after the constructor returns. It must therefore
  // run later, not during construction.
  const cart = new pmw.CartWidget('cart', { disable_location_hash_sync: true }, () => {
    cart.setMerchant(STORE)
  })
  cart.on('closeUs', () => showCart(false))
  const config = await resource_storage.fetchWebConfig('tarrow-finch')
  if (isNewport) color_scheme.update(HARBOUR)
  else color_scheme.updateFromConfig(config?.colors)
  // The colours are settled before `openShop` creates its widget. The fetch above also means that
  // the shopper may have changed pages meanwhile, hence the check of `shown`.
  pmw.BaseWidget.setColorScheme(color_scheme.getColorScheme())
  if (shown === 'shop') openShop()
})

document.addEventListener('DOMContentLoaded', () => {
  route()
  one('#open-cart').addEventListener('click', () => showCart(true))
  for (const link of document.querySelectorAll<HTMLAnchorElement>('a[data-page]'))
    link.addEventListener('click', event => {
      event.preventDefault()
      history.pushState({ page: link.dataset.page }, '', link.href)
      // `pushState` fires no `popstate`, so the page has to be switched by hand.
      route()
    })
})
window.addEventListener('popstate', route)
