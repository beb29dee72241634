import type { ActionsOf } from '../bridge/action-table'
import {
  addQueryStringParam,
  getQueryStringParam,
  removeQueryStringParam,
} from '../bridge/page/page-address'
import { isUnderPellmoraHosting } from '../bridge/page/pellmora-hosting'
import { restoreWhenReplaced } from '../bridge/page/restore-when-replaced'
import { pellmoraWidget } from '../bridge/pellmora-widget'
import { stats } from '../bridge/usage-stats'
import type { Argument } from '../bridge/widget-endpoint'
import type { ProductRecord } from '../client/records/product'
import type { SearchParams } from '../client/records/search'
import { decodePercentEscapes } from '../tools/decode-percent-escapes'
import { ContainersWidget } from '../widgets/containers-widget'
import { ContainersInlineWidget } from '../widgets/inline/containers-inline-widget'
import type { ProductCardWidget } from '../widgets/product-card-widget'
import { type MerchantCallback, runMerchantCallback } from './base/merchant-callback'
import { ShopDeployer } from './base/shop-deployer'
import { goToShop, productListLink, shopLink } from './links/shop-link'
import { type PanelName, panelOf } from './panels/panel-definition'
import { preloadPopUps } from './panels/preload-pop-ups'
import { sidePanels } from './panels/side-panels'
import { reportMissing } from './site/page-advice'
import type { DeployerConfig } from './site/provider-config'
import { ContainersProvider } from './site/providers'

type AnyContainersWidget = ContainersWidget | ContainersInlineWidget

interface ContainersConfig extends DeployerConfig {
  /** A container is a list, a slider or tiles that the store has arranged, with products and banners. */
  containerId: string
  /** Limits which products the container shows. */
  queryParams?: SearchParams
  /** Opens products over this page, even if the site has a page with the shop. */
  openProductPopup?: boolean
  /** Shows the container as a part of the page, and not in a frame. */
  enableInlineContainers?: boolean
  /**
   * Our custom element for containers, if merchants' code has already added it to the page. Then
   * `containerId` isn't needed. Works only with `enableInlineContainers`.
   */
  existingElement?: HTMLElement
}

/**
 * In ms. If a container keeps its height for this time, its products have loaded. Then the height that was reserved for
 * it is given up, because a few products may need less.
 */
const SETTLING_MS = 1000
/** While a product is open over the page, this parameter in the page's hash names the product. */
const PRODUCT_PARAM = 'product-id'

/**
 * Places one container on a merchant's page: products and banners that the store has arranged. Most taps in
 * the container lead to the site's shop page.
 */
export class Containers extends ShopDeployer {
  readonly closesOtherPanels = true

  containersReadyCallback?: MerchantCallback<AnyContainersWidget>
  productCardReadyCallback?: MerchantCallback<ProductCardWidget>
  readonly onContainersWidgetReady = this.setterOf('containersReadyCallback')
  readonly onProductCardReady = this.setterOf('productCardReadyCallback')

  private settlingTimer?: ReturnType<typeof setTimeout>

  constructor(
    readonly element: HTMLElement,
    /** Only the settings from the merchant's page. `config` has the complete settings of the site. */
    readonly initConfig = {} as ContainersConfig,
  ) {
    super(new ContainersProvider(initConfig))
    this.sendPageName()
    this.warnIfCookiesAreBlocked()
  }

  /** This page's name for the backend and analytics, and not a URL's origin. */
  getOrigin() {
    return `app://containers.${this.getMerchantId()}`
  }

  /** Called by `deploy` when the site's configuration has loaded. */
  _deploy() {
    const { element, merchantId, initConfig } = this
    const container = initConfig?.containerId ?? initConfig?.existingElement
    if (reportMissing('Containers', { element, merchantId, containerId: container })) return
    this.sendPageName()
    this.setUpPage('Containers', 'containers')
    this.addAllPanelSlots('pellmora-containers-containers', ['productCard'])
    sidePanels().addDeployer(this)
    this._deployMenu()
    this.showLinkedItem()
    void this.showContainer().then(() => this.placePanels())
  }

  /** Shows a product on the site's shop page, or over this page. */
  async showProductCard(merchantId: string, productId: string) {
    const { config, initConfig } = this
    if (config.storeFrontUrl && !initConfig.openProductPopup)
      return this.openInShop({ [PRODUCT_PARAM]: productId })
    const panel = await sidePanels().preparePanel('productCard')
    pellmoraWidget.productCard?.showProduct(merchantId, productId)
    panel?.open(true)
    addQueryStringParam(PRODUCT_PARAM, encodeURIComponent(productId), true)
  }

  redirectToContainerPage({ container_id, title }: { container_id?: unknown; title?: unknown }) {
    this.openInShop({ 'container-id': container_id, title })
  }

  /** Opens a main category of the shop, like "wine". */
  redirectToCategoryPage(category: unknown) {
    this.openInShop({ category })
  }

  redirectToSearchPage(text?: string) {
    this.openInShop({ 'text-search': text })
  }

  /** Opens a list of products: those that match `query_params`. */
  redirectToSearchPageWithQuery({
    query_params,
    title,
  }: {
    query_params?: object
    title?: string
  }) {
    this.openInShop({ 'products-query': query_params, title })
  }

  redirectToEvent(eventId: string, merchantId?: string) {
    this.openInShop({ 'event-id': eventId, 'merchant-id': this.storeIdForLink(merchantId) })
  }

  /** Opens a category within a main category, like "red" within "wine". */
  redirectWithBasicCategory(category: unknown) {
    this.openInShop({ 'basic-category': category })
  }

  openProduct({ id }: ProductRecord) {
    void this.showProductCard(this.getMerchantId(), id)
  }

  /** Passes an action, like opening a product, on to the container's widget. */
  performAction(request: { action: string; params?: unknown }) {
    void pellmoraWidget.containersWidget?.performAction(request)
  }

  onPanelOpened(panel: PanelName) {
    if (panel !== 'productCard') panelOf('productCard')?.close()
  }

  onPanelClosed(panel: PanelName) {
    if (panel === 'productCard') removeQueryStringParam(PRODUCT_PARAM, true)
  }

  /**
   * Opens the site's shop page with these URL parameters. The first one names what the shop shows, like a
   * product. If it has no value, this page stays open.
   */
  private openInShop(params: Record<string, unknown>) {
    if (Object.values(params)[0])
      goToShop(this.config.storeFrontUrl, shop => shopLink(shop, params))
  }

  /** Shows the product that the page's address names. On a site that we host, also shows the event in the address. */
  private showLinkedItem() {
    const event = this.findEventInUrl()
    if (event && isUnderPellmoraHosting()) void this.openEvent(event)
    const product = getQueryStringParam(PRODUCT_PARAM)
    if (!product) return
    void this.showProductCard(this.getMerchantId(), decodePercentEscapes(product))
    this.trackEvent('queryProductCard')
    this.trackTiming('queryProductCard')
  }

  /** Shows the container. Resolves when the widget is ready, maybe before the products have loaded. */
  private showContainer() {
    const { element, config, initConfig } = this
    const { existingElement: existing_element } = initConfig
    // The class "pellmora-reset-all" removes the site's styles. This element doesn't get the class, so that
    // the container has the site's fonts.
    const widgetElement = document.createElement('div')
    widgetElement.id = 'pellmora-containers-container'
    restoreWhenReplaced(widgetElement)
    if (existing_element) element.append(widgetElement)
    else element.replaceChildren(widgetElement)
    const settings = {
      merchant_id: this.getMerchantId(),
      container_id: initConfig.containerId,
      query_params: initConfig.queryParams,
      store_front_url: config.storeFrontUrl,
      host_url: location.origin,
      disable_location_hash_sync: true,
    }
    return new Promise<void>(resolve => {
      const onReady = () => {
        this.trackReady('containers')
        stats.trackLoadEvent('ContainersWidget')
        void runMerchantCallback(this.containersReadyCallback, containers)
        resolve()
      }
      const { enableDynamicHeight: enable_dynamic_height } = config
      const containers: AnyContainersWidget = initConfig.enableInlineContainers
        ? new ContainersInlineWidget(widgetElement, { ...settings, existing_element }, onReady)
        : new ContainersWidget(widgetElement, { ...settings, enable_dynamic_height }, onReady)
      pellmoraWidget.containersWidget = containers
      if (!initConfig.enableInlineContainers) this.reserveHeight(element)
      this.listenTo(containers)
    })
  }

  /** Opens what the shopper taps in the container, mostly on the site's shop page. */
  private listenTo(containers: Pick<ContainersWidget, 'on' | 'onPerformAction' | 'element'>) {
    const shopActions: {
      [Name in keyof ActionsOf<'shop'>]: (params: Argument<'Containers', Name>) => void
    } = {
      openProduct: ({ merchant_id, product_id }) =>
        void this.showProductCard(merchant_id, product_id),
      openProducts: list =>
        goToShop(this.config.storeFrontUrl, shop =>
          productListLink(shop, this.getMerchantId(), list),
        ),
      openProductSearch: ({ text }) => this.redirectToSearchPage(text),
      openProductsQuery: list => this.redirectToSearchPageWithQuery(list),
      openCategory: category => {
        if (category.container_id) this.redirectToContainerPage(category)
        else this.redirectToCategoryPage(Object(category.query_params).views)
      },
      openBasicCategory: category => this.redirectWithBasicCategory(category.basic_category),
      openEvent: ({ event_id, merchant_id }) => this.redirectToEvent(event_id, merchant_id),
    }
    for (const [name, perform] of Object.entries(shopActions))
      containers.on(name as 'openProduct', perform as () => void)
    containers.onPerformAction(sidePanels().performAction)
    containers.on('innerHeightChanged', height => {
      // A site's plug-in may have replaced `this.element` by a copy, which now contains the widget.
      const element = containers.element?.parentElement ?? this.element
      if (!this.config.enableDynamicHeight) return
      this.fitContent(element, height)
      clearTimeout(this.settlingTimer)
      this.settlingTimer = setTimeout(() => {
        element.style.minHeight = ''
      }, SETTLING_MS)
    })
  }

  private async placePanels() {
    void this.placeCartPanel()
    void this.placeAccountPanel()
    const card = await sidePanels().place('productCard', this)
    // The site's own code may have set this callback as soon as the card's page had started.
    card.propertyClickCallback ??= ({ val: title, queryParamsBase: query_params }) =>
      this.redirectToSearchPageWithQuery({ query_params, title })
    this.trackReady('productCard')
    void runMerchantCallback(this.productCardReadyCallback, card)
    await preloadPopUps(this)
  }
}
