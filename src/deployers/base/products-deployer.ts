import { widgetAnalytics } from '../../bridge/analytics/widget-analytics'
import { createElement } from '../../bridge/page/page-element'
import { restoreWhenReplaced } from '../../bridge/page/restore-when-replaced'
import { pellmoraWidget } from '../../bridge/pellmora-widget'
import { register } from '../../bridge/remote-function'
import { delay } from '../../tools/delay'
import { absoluteStoreUrl } from '../../tools/store-page-url'
import { AgeVerificationWidget } from '../../widgets/age-verification-widget'
import { StoreFrontInlineWidget } from '../../widgets/store-front-inline-widget'
import { type StoreFrontParams, StoreFrontWidget } from '../../widgets/store-front-widget'
import { extractActionFromUrl } from '../links/extract-action-from-url'
import { hasProductsInUrl } from '../links/has-products-in-url'
import { scrollToProduct, scrollToShopWhenPossible } from '../links/lazy-scroll-to-shop'
import { sidePanels } from '../panels/side-panels'
import { ensureMinimumHeight } from './page-deployer'
import { ShopDeployer } from './shop-deployer'

export type AnyStoreFrontWidget = StoreFrontWidget | StoreFrontInlineWidget

declare module '../../bridge/pellmora-widget' {
  interface SdkGlobal {
    ageVerification?: AgeVerificationWidget
  }
}

/** How long each panel waits before it loads, in ms, so that the products start to load first. */
export const PANEL_DELAY_MS = 150
/**
 * The account's panel loads when the store front is ready, or after this time in ms if it isn't: the shopper
 * may still want to sign in and pay.
 */
const PRODUCTS_TIMEOUT_MS = 5000

/** The shop that was last deployed in each element. */
const lastShops = new WeakMap<HTMLElement, ProductsDeployer>()

/** Places the store's products on a merchant's page, with the cart and the account beside them. */
export abstract class ProductsDeployer extends ShopDeployer {
  abstract element: HTMLElement
  readonly closesOtherPanels = true
  protected abstract readonly panelsElementId: string
  /** Resolves once the visitor has passed the age check, or at once if the site has none. */
  protected afterAgeCheck = Promise.resolve()
  /** The place of the store front, if its page loads before the site's configuration is known. */
  private earlyElement?: HTMLElement

  /** Performs an action in the store front, like opening a product. */
  abstract performAction(request: { action: string; params?: unknown; isLinked?: boolean }): void

  /** Asks visitors for their age, if the site's configuration says so. Returns whether they are asked. */
  _deployAgeVerification() {
    const { enable, header, description, redirect_link } = this.config.ageVerification ?? {}
    if (!enable) return false
    const ageCheckElement = createElement('div', 'pellmora-age-verification-container')
    // The question can't be in the products' element, because the store front replaces everything there.
    document.getElementById(this.panelsElementId)?.append(ageCheckElement)
    this.afterAgeCheck = new Promise(resolve => {
      pellmoraWidget.ageVerification = new AgeVerificationWidget(ageCheckElement, {
        header,
        description,
        webId: this.config.webId,
        underAgeUrl: redirect_link,
        onLegalAge() {
          ageCheckElement.remove()
          resolve()
        },
      })
    })
    return true
  }

  /**
   * Shows the products, then the panels. If a link to the page names an action, the store front performs it.
   */
  protected openShop(showProducts: () => Promise<void>) {
    sidePanels().addDeployer(this)
    // The address has to be read before the store front writes its own route there.
    const action = extractActionFromUrl()
    const isLinked = hasProductsInUrl(this.getMerchantId())

    const productsShown = showProducts()
    // While the age question covers the site's header, nobody knows how much of the shop the header covers.
    if (isLinked)
      void Promise.all([productsShown, this.afterAgeCheck]).then(() =>
        scrollToShopWhenPossible(this.element),
      )
    register('StroeFront_scrollToTop', async () => scrollToProduct(this.element))
    setTimeout(async () => {
      await this.placeCartPanel()
      await productsShown
      if (!action) return
      this.performAction({ ...action, isLinked: true })
      scrollToShopWhenPossible(this.element)
    }, PANEL_DELAY_MS)
    void Promise.race([productsShown, delay(PRODUCTS_TIMEOUT_MS)])
      .then(() => delay(PANEL_DELAY_MS))
      .then(() => this.placeAccountPanel())
    return productsShown
  }

  /**
   * Starts to load the store front's page while the site's configuration is still loading. Until
   * `placeProducts`, the page is invisible, and `element` keeps the site's own content.
   */
  protected loadProductsEarly(id: string) {
    const { element } = this
    if (!element) return
    this.earlyElement ??= lastShops.get(element)?.earlyElement
    lastShops.set(element, this)
    if (this.earlyElement || this.config.enableInlineStoreFront) return
    this.earlyElement = this.addProductsElement(id)
    this.earlyElement.style.cssText = 'position: absolute; height: 0; overflow: hidden'
    StoreFrontWidget.loadEarly(this.earlyElement)
  }

  /**
   * Whether the page has deployed another shop in the same element since then. This happens on pages that have
   * our script and its code twice. Merchants' code can load the configuration in its own way, or choose another
   * element meanwhile: then no shop is known there.
   */
  protected get isReplaced() {
    return (lastShops.get(this.element) ?? this) !== this
  }

  private addProductsElement(id: string) {
    // After a step back, some routers show a copy of the page as it was, with a copy of the old element.
    this.element.querySelector(`#${id}`)?.remove()
    const added = createElement('div', id)
    restoreWhenReplaced(added)
    this.element.append(added)
    return added
  }

  /** Places the store front, which shows the store's products, in `element`. */
  protected placeProducts(id: string, settings: StoreFrontParams, onReady: () => void) {
    const { config, earlyElement: early } = this
    // A site's plug-in may have replaced `element` by a copy, which now contains the early element.
    if (early?.isConnected && !this.element.isConnected) this.element = early.parentElement!
    const { element } = this
    const storeFrontElement = early?.parentElement === element ? early : this.addProductsElement(id)
    // An early element must not move: then the page in its frame would load again.
    for (const node of [...element.childNodes]) if (node !== storeFrontElement) node.remove()
    if (config.enableInlineStoreFront) storeFrontElement.replaceChildren()
    this.earlyElement = undefined
    storeFrontElement.style.cssText = 'height: 100%'
    const StoreFront = config.enableInlineStoreFront ? StoreFrontInlineWidget : StoreFrontWidget
    const storeFront: AnyStoreFrontWidget = new StoreFront(
      storeFrontElement,
      {
        merchant_id: config.merchantId,
        enable_dynamic_height: config.enableDynamicHeight,
        show_top_menu: config.showTopMenu,
        show_search_box: config.showSearchBox,
        show_policies: config.showPolicies,
        store_front_url: absoluteStoreUrl(config.storeFrontUrl ?? location.pathname, location.href),
        ...settings,
      },
      onReady,
    )
    if (storeFront instanceof StoreFrontWidget) {
      storeFront.onLinkFollowed = () => {
        if (hasProductsInUrl(this.getMerchantId())) scrollToShopWhenPossible(this.element)
      }
      if (!config.enableDynamicHeight) ensureMinimumHeight(element)
    }
    storeFront.onPerformAction(sidePanels().performAction)
    storeFront.on('innerHeightChanged', height => {
      // A site's plug-in may have replaced `element` by a copy, which now contains the store front.
      this.element = storeFrontElement.parentElement ?? element
      if (config.enableDynamicHeight) this.fitContent(this.element, height)
    })
    return storeFront
  }

  /** Reports how long ago the merchant's page was opened, and how long ago our script started. */
  protected override trackTiming(name: string) {
    widgetAnalytics.trackTiming(name, Math.round(performance.now()), this.getOrigin())
    super.trackTiming(`${name}-relative`)
  }
}
