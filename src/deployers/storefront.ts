import { widgetAnalytics } from '../bridge/analytics/widget-analytics'
import type { TransactionSuccessData } from '../bridge/cart-calls'
import type { ColorSchemeMap } from '../bridge/colors/color-scheme-sheet'
import { onceSignedOn } from '../bridge/outer-page/once-signed-on'
import { addMetaTag } from '../bridge/page/document-head'
import { errorLog } from '../bridge/page/log'
import { outlastCopies } from '../bridge/page/outlast-copies'
import { getCurrentURL, getQueryStringParam } from '../bridge/page/page-address'
import { createElement } from '../bridge/page/page-element'
import { isUnderPellmoraHosting } from '../bridge/page/pellmora-hosting'
import { pellmoraWidget } from '../bridge/pellmora-widget'
import { call, register } from '../bridge/remote-function'
import { stats } from '../bridge/usage-stats'
import type { MerchantRecord } from '../client/records/merchant'
import type { ProductRecord } from '../client/records/product'
import { afterwards } from '../tools/afterwards'
import { unheard } from '../tools/unheard'
import { AgeVerificationWidget } from '../widgets/age-verification-widget'
import { BaseWidget } from '../widgets/base-widget'
import type { CartWidget } from '../widgets/cart-widget'
import { CheckStoreAvailabilityWidget } from '../widgets/check-store-availability-widget'
import type { CustomerProfileWidget } from '../widgets/customer-profile-widget'
import { StoreFrontInlineWidget } from '../widgets/store-front-inline-widget'
import { StoreFrontWidget } from '../widgets/store-front-widget'
import { type Hook, runHook } from './hooks'
import { PageDeployer } from './page-deployer'
import type { PanelName } from './panels/panel-plan'
import { sidePanels } from './panels/side-panels'
import { addSlots } from './panels/slots'
import type { DeployerConfig } from './provider-config'
import { StoreFrontProvider } from './providers'
import { bringInSight, landOn, leadsIntoShop } from './shop-in-sight'
import { takeLinkedAction } from './take-linked-action'

type AnyStoreFront = StoreFrontWidget | StoreFrontInlineWidget

declare module '../bridge/pellmora-widget' {
  interface PellmoraWidget {
    storeFrontWidget?: AnyStoreFront
    ageVerification?: AgeVerificationWidget
    /** A site's own way to change between its stores. */
    storeSelector?: { setCurrentStore(merchant: MerchantRecord, merchants: MerchantRecord[]): void }
  }
}

/** The products come first: each panel beside them waits so long, in ms. */
const PANEL_DELAY = 150
/** So long the account waits for products that do not come, in ms: the shopper may want to pay. */
const PATIENCE = 5000

/** A store's main page: its products, with the cart and the account beside them. */
export class Storefront extends PageDeployer {
  readonly opensAlone = true
  protected override readonly warnsOfCookies = true
  readonly loadedWidgets: { storeFrontWidget?: true; ageVerificationWidget?: true } = {}
  /** Resolves once the visitor may see the shop. */
  private letIn = Promise.resolve()

  // What the merchant's code has left with the setters below, read when its moment comes.
  goToCheckout?: Hook
  goToPayment?: Hook
  addToCart?: Hook<ProductRecord>
  removeFromCart?: Hook<ProductRecord>
  transactionSuccessCallback?: Hook<TransactionSuccessData>
  storeFrontReadyCallback?: Hook<AnyStoreFront>
  cartReadyCallback?: Hook<CartWidget>
  customerProfileReadyCallback?: Hook<CustomerProfileWidget>

  readonly onGoToCheckout = this.setterOf('goToCheckout')
  readonly onGoToPayment = this.setterOf('goToPayment')
  readonly onAddToCart = this.setterOf('addToCart')
  readonly onRemoveFromCart = this.setterOf('removeFromCart')
  readonly onTransactionSuccess = this.setterOf('transactionSuccessCallback')
  readonly onStoreFrontReady = this.setterOf('storeFrontReadyCallback')
  readonly onCartReady = this.setterOf('cartReadyCallback')
  readonly onCustomerProfileReady = this.setterOf('customerProfileReadyCallback')

  /** A store's id may stand in place of the configuration. */
  constructor(
    public element: HTMLElement,
    config: DeployerConfig | string,
    colorScheme?: Partial<ColorSchemeMap>,
  ) {
    const given = typeof config === 'string' ? { merchantId: config } : config
    const settings = typeof colorScheme === 'object' ? { ...given, colorScheme } : given
    super(settings, new StoreFrontProvider(settings))
    onceSignedOn(() => {
      const { startUpTime = 0 } = pellmoraWidget
      const beforeUs = startUpTime - performance.timeOrigin
      widgetAnalytics.trackEvent(getCurrentURL(), 'StoreFrontInit', `${Math.round(beforeUs)} Ms`)
      this.trackTiming('storeFrontInit')
    })
  }

  getOrigin() {
    return `app://storefront.${this.getMerchantId()}`
  }

  _deploy() {
    if (!this.element?.replaceChildren)
      return errorLog('Storefront needs an element of the page for its products.')
    this.sendOrigin()
    void this._deployBase()
  }

  /** Each frame comes in a turn of its own: the merchant's page has others to answer meanwhile. */
  async _deployBase() {
    this.beginPage('StoreFront', 'store_front')
    addSlots('pellmora-store-front-containers', ['cart', 'customerProfile'])
    await afterwards(0)
    this._deployAgeVerification()
    await afterwards(0)
    this._deployStore()
    await afterwards(0)
    if (isUnderPellmoraHosting()) void this.describePage()
    this._deployMenu()
  }

  _deployAgeVerification() {
    const { enable, header, description, redirect_link } = this.config.ageVerification ?? {}
    if (!enable) return
    const place = createElement('div', 'pellmora-age-verification-container')
    document.getElementById('pellmora-store-front-containers')?.append(place)
    this.letIn = new Promise(onLegalAge => {
      pellmoraWidget.ageVerification = new AgeVerificationWidget(place, {
        header,
        description,
        webId: this.config.webId,
        underAgeUrl: redirect_link,
        onLegalAge,
      })
    })
    this.loadedWidgets.ageVerificationWidget = true
  }

  _deployStore() {
    const eventId = getQueryStringParam('event-id', getCurrentURL())
    if (eventId && isUnderPellmoraHosting()) location.assign(`/events?event-id=${eventId}`)
    sidePanels().join(this)
    // Before the store front keeps its own place in the address.
    const action = takeLinkedAction()
    const isLinked = leadsIntoShop(this.getMerchantId())

    const shown = this.showProducts()
    if (isLinked) void shown.then(() => landOn(this.element))
    this.loadedWidgets.storeFrontWidget = true
    register('StroeFront_scrollToTop', async () => void bringInSight())
    setTimeout(async () => {
      const cart = await sidePanels().place('cart', this)
      this.tellReady('cart')
      void runHook(this.cartReadyCallback, cart)
      await shown
      const storeFront = pellmoraWidget.storeFrontWidget
      if (!action || !storeFront) return
      unheard(storeFront.performAction({ ...action, isLinked: true }))
      landOn(this.element)
    }, PANEL_DELAY)
    void Promise.race([shown, afterwards(PATIENCE)])
      .then(() => afterwards(PANEL_DELAY))
      .then(() => sidePanels().place('customerProfile', this))
      .then(account => {
        this.tellReady('customerProfile')
        void runHook(this.customerProfileReadyCallback, account)
      })
  }

  panelSays(panel: PanelName, news: string, data: unknown) {
    if (panel !== 'cart') return
    const hook = news === 'transactionSuccess' ? 'transactionSuccessCallback' : news
    void runHook(this[hook as 'goToPayment'] as Hook<unknown> | undefined, data)
  }

  panelOpened(panel: PanelName) {
    if (panel === 'cart') void runHook(this.goToCheckout, undefined)
  }

  /** Resolves once they can be seen. */
  private showProducts() {
    const { config, element } = this
    const place = createElement('div', 'pellmora-store-front-container')
    place.style.height = '100%'
    outlastCopies(place)
    element.replaceChildren(place)
    const StoreFront = config.enableInlineStoreFront ? StoreFrontInlineWidget : StoreFrontWidget
    return new Promise<void>(resolve => {
      const storeFront: AnyStoreFront = new StoreFront(
        place,
        {
          merchant_id: config.merchantId,
          enable_dynamic_height: config.enableDynamicHeight,
          show_top_menu: config.showTopMenu,
          show_search_box: config.showSearchBox,
          show_policies: config.showPolicies,
          show_check_availability_button: config.showCheckAvailabilityButton,
          show_subscribe_to_back_to_stock: config.showSubscribeToBackToStock,
          store_front_url: config.storeFrontUrl ?? location.origin + location.pathname,
        },
        () => {
          resolve()
          // It would open behind the question, or where the shop stands before the page's pictures come.
          const calm = Promise.all([this.letIn, wholePage()])
          unheard(calm.then(() => storeFront.checkNotifications()))
          this.tellReady('standAloneStoreFront')
          stats.trackLoadEvent('StoreFrontWidget')
          void runHook(this.storeFrontReadyCallback, storeFront)
        },
      )
      pellmoraWidget.storeFrontWidget = storeFront
      if (storeFront instanceof StoreFrontWidget)
        storeFront.onLinkFollowed = () => landOn(this.element)
      storeFront.on('innerHeightChanged', height => {
        // The page's own element may have become another one.
        this.element = place.parentElement ?? element
        if (config.enableDynamicHeight) this.element.style.height = `${height}px`
      })
      storeFront.on('checkAvailabilityInOtherLocations', ({ product }) => this.showStores(product))
    })
  }

  /** The other stores that have a product. */
  private showStores(product: ProductRecord) {
    const stores = this.config.merchantConfigs?.map(({ merchant }) => merchant) ?? []
    const colors = BaseWidget.getColorScheme()
    const dialog = new CheckStoreAvailabilityWidget(product, this.getMerchantId(), stores, colors)
    void dialog.checkAvailability(({ merchant }) => {
      dialog.close()
      pellmoraWidget.storeSelector?.setCurrentStore(merchant, stores)
    })
  }

  /** On pages that we host for a store, search engines learn which one it is. */
  private async describePage() {
    const store = await call('SDK_getSlimMerchant', this.getMerchantId()).catch(() => undefined)
    const address = store?.address?.full_address
    if (!address) return errorLog("Can't inject tags: ", 'the store has no address')
    const content = `A wines and spirits store located in ${address}`
    addMetaTag(document, { name: 'name', value: 'description', content })
  }

  /** Also since the page itself began, long before us. */
  protected override trackTiming(name: string) {
    widgetAnalytics.trackTiming(name, Math.round(performance.now()), this.getOrigin())
    super.trackTiming(`${name}-relative`)
  }
}

function wholePage() {
  return new Promise<unknown>(resolve => {
    if (document.readyState === 'complete') resolve(undefined)
    else addEventListener('load', resolve, { once: true })
  })
}
