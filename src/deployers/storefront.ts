import { widgetAnalytics } from '../bridge/analytics/widget-analytics'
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
import { decoded } from '../tools/decoded'
import { unheard } from '../tools/unheard'
import { AgeVerificationWidget } from '../widgets/age-verification-widget'
import { BaseWidget } from '../widgets/base-widget'
import { CheckStoreAvailabilityWidget } from '../widgets/check-store-availability-widget'
import type { EventsWidget } from '../widgets/events-widget'
import type { GiftCardsWidget } from '../widgets/gift-cards-widget'
import type { OrderHistoryWidget } from '../widgets/order-history-widget'
import { StoreFrontInlineWidget } from '../widgets/store-front-inline-widget'
import { StoreFrontWidget } from '../widgets/store-front-widget'
import type { WineClubWidget } from '../widgets/wine-club-widget'
import { type Hook, runHook } from './hooks'
import { openEvent } from './panels/open-event'
import type { PanelName, PanelWidgets } from './panels/panel-plan'
import { type PopUpName, placePopUps } from './panels/place-pop-ups'
import { sidePanels } from './panels/side-panels'
import type { DeployerConfig } from './provider-config'
import { StoreFrontProvider } from './providers'
import { ShopDeployer } from './shop-deployer'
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
/** The panels that few shoppers open come last, so long after the products, in ms. */
const POP_UP_DELAY = 2000

/** A store's main page: its products, with the cart and the account beside them. */
export class Storefront extends ShopDeployer {
  readonly opensAlone = true
  protected override readonly warnsOfCookies = true
  readonly loadedWidgets: {
    storeFrontWidget?: true
    ageVerificationWidget?: true
    eventsWidget?: true
  } = {}
  /** Resolves once the visitor may see the shop. */
  private letIn = Promise.resolve()

  // What the merchant's code has left with the setters below, read when its moment comes.
  storeFrontReadyCallback?: Hook<AnyStoreFront>
  orderHistoryReadyCallback?: Hook<OrderHistoryWidget>
  onGiftCardsReadyCallback?: Hook<GiftCardsWidget>
  wineClubReadyCallback?: Hook<WineClubWidget>
  eventsReadyCallback?: Hook<EventsWidget>

  readonly onStoreFrontReady = this.setterOf('storeFrontReadyCallback')
  readonly onOrderHistoryReady = this.setterOf('orderHistoryReadyCallback')
  readonly onGiftCardsReady = this.setterOf('onGiftCardsReadyCallback')
  readonly onWineClubReady = this.setterOf('wineClubReadyCallback')
  readonly onEventsReady = this.setterOf('eventsReadyCallback')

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
    this.addSlots('pellmora-store-front-containers')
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
    sidePanels().join(this)
    this.showLinkedEvent()
    // Before the store front keeps its own place in the address.
    const action = takeLinkedAction()
    const isLinked = leadsIntoShop(this.getMerchantId())

    const shown = this.showProducts()
    if (isLinked) void shown.then(() => landOn(this.element))
    this.loadedWidgets.storeFrontWidget = true
    register('StroeFront_scrollToTop', async () => void bringInSight())
    setTimeout(async () => {
      await this.placeCart()
      await shown
      if (!action) return
      this.performAction({ ...action, isLinked: true })
      landOn(this.element)
    }, PANEL_DELAY)
    void Promise.race([shown, afterwards(PATIENCE)])
      .then(() => afterwards(PANEL_DELAY))
      .then(() => this.placeAccount())
    void shown.then(() => afterwards(POP_UP_DELAY)).then(() => placePopUps(this))
  }

  openProduct({ id }: ProductRecord) {
    const { storeFrontWidget } = pellmoraWidget
    if (storeFrontWidget) unheard(storeFrontWidget.openProduct(id))
  }

  performAction(request: { action: string; params?: unknown; isLinked?: boolean }) {
    const { storeFrontWidget } = pellmoraWidget
    if (storeFrontWidget) unheard(storeFrontWidget.performAction(request))
  }

  popUpReady(name: PopUpName, widget: PanelWidgets[PopUpName]) {
    const hooks = {
      wineClub: this.wineClubReadyCallback,
      orderHistory: this.orderHistoryReadyCallback,
      giftCards: this.onGiftCardsReadyCallback,
      notifications: undefined,
      events: this.eventsReadyCallback,
    }
    void runHook(hooks[name] as Hook<unknown> | undefined, widget)
  }

  /** A link to the page may name an event. It opens once the visitor may see it. */
  private showLinkedEvent() {
    const eventId = getQueryStringParam('event-id', getCurrentURL())
    if (!eventId) return
    const open = () => openEvent(this.getMerchantId(), decoded(eventId))
    if (isUnderPellmoraHosting()) return void open()
    this.loadedWidgets.eventsWidget = true
    void sidePanels().widget('events')
    void this.letIn.then(open)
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
      storeFront.on('openEvent', event => void openEvent(event.merchant_id, event.event_id))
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
