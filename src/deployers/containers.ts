import {
  addQueryStringParam,
  getQueryStringParam,
  removeQueryStringParam,
} from '../bridge/page/page-address'
import { isUnderPellmoraHosting } from '../bridge/page/pellmora-hosting'
import { replaceCopiesOf } from '../bridge/page/replace-copies-of'
import { pellmoraWidget } from '../bridge/pellmora-widget'
import { stats } from '../bridge/usage-stats'
import type { ProductRecord } from '../client/records/product'
import type { SearchParams } from '../client/records/search'
import { decodeEscapes } from '../tools/decode-escapes'
import { ContainersWidget } from '../widgets/containers-widget'
import { ContainersInlineWidget } from '../widgets/inline/containers-inline-widget'
import type { ProductCardWidget } from '../widgets/product-card-widget'
import { type Hook, runHook } from './base/hooks'
import { ensureMinimumHeight } from './base/page-deployer'
import { ShopDeployer } from './base/shop-deployer'
import { goToShop, shopLink, shopListLink } from './links/shop-link'
import { type PanelName, panelOf } from './panels/panel-plan'
import { placePopUps } from './panels/place-pop-ups'
import { sidePanels } from './panels/side-panels'
import { reportMissing } from './site/page-advice'
import type { DeployerConfig } from './site/provider-config'
import { ContainersProvider } from './site/providers'

type AnyContainers = ContainersWidget | ContainersInlineWidget

interface ContainersConfig extends DeployerConfig {
  /** What the store has arranged for this page. */
  containerId: string
  /** Bounds what it shows. */
  queryParams?: SearchParams
  /** Shows bottles over this page, though the site has a shop. */
  openProductPopup?: boolean
  enableInlineContainers?: boolean
  /** An element of ours that the page has placed itself. */
  existingElement?: HTMLElement
}

/** In the hash of a page over which a bottle is shown. */
const SHOWN = 'product-id'

/** A piece of the store's catalogue on any page of the site. Taps on it lead to the site's shop. */
export class Containers extends ShopDeployer {
  readonly opensAlone = true
  protected override readonly warnsOfCookies = true

  containersReadyCallback?: Hook<AnyContainers>
  productCardReadyCallback?: Hook<ProductCardWidget>
  readonly onContainersWidgetReady = this.setterOf('containersReadyCallback')
  readonly onProductCardReady = this.setterOf('productCardReadyCallback')

  constructor(
    readonly element: HTMLElement,
    readonly initConfig = {} as ContainersConfig,
  ) {
    super(new ContainersProvider(initConfig))
  }

  getOrigin() {
    return `app://containers.${this.getMerchantId()}`
  }

  _deploy() {
    const { element, merchantId, initConfig } = this
    const containerId = initConfig?.containerId ?? initConfig?.existingElement
    if (reportMissing('Containers', { element, merchantId, containerId })) return
    this.sendOrigin()
    this.beginPage('Containers', 'containers')
    this.addSlots('pellmora-containers-containers', ['productCard'])
    sidePanels().addUser(this)
    this._deployMenu()
    this.showLinked()
    void this.showContainers().then(() => this.placePanels())
  }

  /** Shows a bottle where the site has its shop, or over this page. */
  async showProductCard(merchantId: string, productId: string) {
    const { config, initConfig } = this
    if (config.storeFrontUrl && !initConfig.openProductPopup)
      return this.goTo({ [SHOWN]: productId })
    const panel = await sidePanels().preparePanel('productCard')
    pellmoraWidget.productCard?.showProduct(merchantId, productId)
    panel?.open(true)
    addQueryStringParam(SHOWN, encodeURIComponent(productId), true)
  }

  redirectToContainerPage({ container_id, title }: { container_id?: unknown; title?: unknown }) {
    this.goTo({ 'container-id': container_id, title })
  }

  redirectToCategoryPage(category: unknown) {
    this.goTo({ category })
  }

  redirectToSearchPage(text?: string) {
    this.goTo({ 'text-search': text })
  }

  redirectToSearchPageWithQuery({
    query_params,
    title,
  }: {
    query_params?: object
    title?: string
  }) {
    this.goTo({ 'products-query': query_params, title })
  }

  redirectToEvent(eventId: string, merchantId?: string) {
    this.goTo({ 'event-id': eventId, 'merchant-id': this.storeInLink(merchantId) })
  }

  redirectWithBasicCategory(category: unknown) {
    this.goTo({ 'basic-category': category })
  }

  openProduct({ id }: ProductRecord) {
    void this.showProductCard(this.getMerchantId(), id)
  }

  performAction(request: { action: string; params?: unknown }) {
    void pellmoraWidget.containersWidget?.performAction(request)
  }

  panelOpened(panel: PanelName) {
    if (panel !== 'productCard') panelOf('productCard')?.close()
  }

  panelClosed(panel: PanelName) {
    if (panel === 'productCard') removeQueryStringParam(SHOWN, true)
  }

  /** The first that is given says where. */
  private goTo(place: Record<string, unknown>) {
    if (Object.values(place)[0]) goToShop(this.config.storeFrontUrl, shop => shopLink(shop, place))
  }

  /** What a link to this page names. */
  private showLinked() {
    const event = this.linkedEvent()
    if (event && isUnderPellmoraHosting()) void this.openEvent(event)
    const product = getQueryStringParam(SHOWN)
    if (!product) return
    void this.showProductCard(this.getMerchantId(), decodeEscapes(product))
    this.trackEvent('queryProductCard')
    this.trackTiming('queryProductCard')
  }

  /** Resolves once they can be seen. */
  private showContainers() {
    const { element, config, initConfig } = this
    const { existingElement: existing_element } = initConfig
    // A part of the page, in the page's own type.
    const place = document.createElement('div')
    place.id = 'pellmora-containers-container'
    replaceCopiesOf(place)
    if (existing_element) element.append(place)
    else element.replaceChildren(place)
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
        this.tellReady('containers')
        stats.trackLoadEvent('ContainersWidget')
        void runHook(this.containersReadyCallback, containers)
        resolve()
      }
      const { enableDynamicHeight: enable_dynamic_height } = config
      const containers: AnyContainers = initConfig.enableInlineContainers
        ? new ContainersInlineWidget(place, { ...settings, existing_element }, onReady)
        : new ContainersWidget(place, { ...settings, enable_dynamic_height }, onReady)
      pellmoraWidget.containersWidget = containers
      if (!initConfig.enableInlineContainers && !enable_dynamic_height) ensureMinimumHeight(element)
      this.answer(containers)
    })
  }

  /** Whatever is tapped opens in the site's shop. */
  private answer(containers: Pick<ContainersWidget, 'on' | 'element'>) {
    containers.on('openProduct', ({ merchant_id, product_id }) => {
      void this.showProductCard(merchant_id, product_id)
    })
    containers.on('openCategory', place => {
      if (place.container_id) this.redirectToContainerPage(place)
      else this.redirectToCategoryPage(Object(place.query_params).views)
    })
    containers.on('openProductSearch', ({ text }) => this.redirectToSearchPage(text))
    containers.on('openProductsQuery', list => this.redirectToSearchPageWithQuery(list))
    containers.on('openEvent', ({ event_id, merchant_id }) =>
      this.redirectToEvent(event_id, merchant_id),
    )
    containers.on('openBasicCategory', category =>
      this.redirectWithBasicCategory(category.basic_category),
    )
    containers.on('openProducts', list =>
      goToShop(this.config.storeFrontUrl, shop => shopListLink(shop, this.getMerchantId(), list)),
    )
    containers.on('innerHeightChanged', height => {
      // The page's own element may have become another one.
      const element = containers.element?.parentElement ?? this.element
      if (this.config.enableDynamicHeight) this.fitContent(element, height)
    })
  }

  private async placePanels() {
    void this.placeCart()
    void this.placeAccount()
    const card = await sidePanels().place('productCard', this)
    this.tellReady('productCard')
    void runHook(this.productCardReadyCallback, card)
    await placePopUps(this)
  }
}
