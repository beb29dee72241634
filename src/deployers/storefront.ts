import { widgetAnalytics } from '../bridge/analytics/widget-analytics'
import type { ColorSchemeMap } from '../bridge/colors/default-colors'
import { whenSiteKeyArrives } from '../bridge/outer-page/when-site-key-arrives'
import { errorLog } from '../bridge/page/log'
import { getCurrentURL } from '../bridge/page/page-address'
import { createElement } from '../bridge/page/page-element'
import { isUnderPellmoraHosting } from '../bridge/page/pellmora-hosting'
import { pellmoraWidget } from '../bridge/pellmora-widget'
import { stats } from '../bridge/usage-stats'
import type { EventAtStore } from '../bridge/widget-calls'
import type { MerchantRecord } from '../client/records/merchant'
import type { ProductRecord } from '../client/records/product'
import '../tools/late-scripts'
import { delay } from '../tools/delay'
import { inBackground } from '../tools/in-background'
import { reportedUrl } from '../tools/reported-url'
import { BaseWidget } from '../widgets/base-widget'
import {
  CheckStoreAvailabilityWidget,
  loadStoresDialog,
} from '../widgets/check-store-availability-widget'
import type { EventsWidget } from '../widgets/events-widget'
import type { GiftCardsWidget } from '../widgets/gift-cards-widget'
import { toEventLink } from '../widgets/linked-event'
import type { OrderHistoryWidget } from '../widgets/order-history-widget'
import type { WineClubWidget } from '../widgets/wine-club-widget'
import { type MerchantCallback, runMerchantCallback } from './base/merchant-callback'
import {
  type AnyStoreFrontWidget,
  PANEL_DELAY_MS,
  ProductsDeployer,
} from './base/products-deployer'
import { Chat } from './chat'
import { scrollToShopWhenPossible } from './links/lazy-scroll-to-shop'
import { removeUrlParam } from './links/remove-url-param'
import { type PanelName, type PanelWidgets, panelOf } from './panels/panel-definition'
import { type PopUpName, preloadPopUps } from './panels/preload-pop-ups'
import { sidePanels } from './panels/side-panels'
import { reportMissing } from './site/page-advice'
import type { DeployerConfig } from './site/provider-config'
import { StoreFrontProvider } from './site/providers'

declare module '../bridge/pellmora-widget' {
  interface SdkGlobal {
    storeFrontWidget?: AnyStoreFrontWidget
    /** The page's store picker, if merchants' code has set it here. */
    storeSelector?: { setCurrentStore(merchant: MerchantRecord, merchants: MerchantRecord[]): void }
  }
}

/** The id of the element that this class adds for the products. */
const ELEMENT_ID = 'pellmora-store-front-container'

/** Places a store's products on a merchant's page, with all panels of the shop. */
export class Storefront extends ProductsDeployer {
  protected readonly panelsElementId = 'pellmora-store-front-containers'
  /** For merchants' code: which widgets this page has placed. */
  readonly loadedWidgets: {
    storeFrontWidget?: true
    ageVerificationWidget?: true
    readonly eventsWidget: boolean
  } = {
    get eventsWidget() {
      return Boolean(panelOf('events'))
    },
  }
  private hasShownLinkedEvent = false

  // Callbacks of merchants' code: `onEventsReady(callback)` sets `eventsReadyCallback`.
  storeFrontReadyCallback?: MerchantCallback<AnyStoreFrontWidget>
  orderHistoryReadyCallback?: MerchantCallback<OrderHistoryWidget>
  onGiftCardsReadyCallback?: MerchantCallback<GiftCardsWidget>
  wineClubReadyCallback?: MerchantCallback<WineClubWidget>
  eventsReadyCallback?: MerchantCallback<EventsWidget>

  readonly onStoreFrontReady = this.setterOf('storeFrontReadyCallback')
  readonly onOrderHistoryReady = this.setterOf('orderHistoryReadyCallback')
  readonly onGiftCardsReady = this.setterOf('onGiftCardsReadyCallback')
  readonly onWineClubReady = this.setterOf('wineClubReadyCallback')
  readonly onEventsReady = this.setterOf('eventsReadyCallback')

  /** `config` can also be just a store's id. */
  constructor(
    public element: HTMLElement,
    config: DeployerConfig | string,
    colorScheme?: Partial<ColorSchemeMap>,
  ) {
    const given = typeof config === 'string' ? { merchantId: config } : config
    const settings = typeof colorScheme === 'object' ? { ...given, colorScheme } : given
    super(new StoreFrontProvider(settings))
    whenSiteKeyArrives(() => {
      const { startUpTime = 0 } = pellmoraWidget
      const timeBeforeStart = startUpTime - performance.timeOrigin
      widgetAnalytics.trackEvent(
        reportedUrl(getCurrentURL()),
        'StoreFrontInit',
        `${Math.round(timeBeforeStart)} Ms`,
      )
      this.trackTiming('storeFrontInit')
    })
  }

  /** This page's name for the backend and analytics. It isn't the origin of a URL. */
  getOrigin() {
    return `app://storefront.${this.getMerchantId()}`
  }

  protected override loadConfig() {
    this.warnIfCookiesAreBlocked()
    this.loadProductsEarly(ELEMENT_ID)
    return super.loadConfig()
  }

  /** Called by `deploy` when the site's configuration has loaded. */
  _deploy() {
    if (reportMissing('Storefront', { element: this.element, merchantId: this.merchantId })) return
    if (this.isReplaced) return
    this.sendPageName()
    void this._deployBase()
  }

  /** Places the products, the panels and the side menu. The pauses let the page react to the shopper. */
  async _deployBase() {
    this.setUpPage('StoreFront', 'store_front')
    this.addAllPanelSlots(this.panelsElementId)
    await delay(0)
    this._deployAgeVerification()
    await delay(0)
    this._deployStore()
    await delay(0)
    if (isUnderPellmoraHosting())
      void import('./add-description-tag').then(
        late => late.addDescriptionTag(this.getMerchantId()),
        errorLog,
      )
    this._deployMenu()
  }

  override _deployAgeVerification() {
    const isAsked = super._deployAgeVerification()
    if (isAsked) this.loadedWidgets.ageVerificationWidget = true
    return isAsked
  }

  /** Places the products, and then the panels and the chat. */
  _deployStore() {
    sidePanels().addDeployer(this)
    this.showLinkedEvent()
    const productsShown = this.openShop(() => this.showProducts())
    this.loadedWidgets.storeFrontWidget = true
    void productsShown.then(() => delay(PANEL_DELAY_MS)).then(() => this.placeChat())
    void productsShown.then(() => preloadPopUps(this))
  }

  openProduct({ id }: ProductRecord) {
    const { storeFrontWidget } = pellmoraWidget
    if (storeFrontWidget) inBackground(storeFrontWidget.openProduct(id))
  }

  performAction(request: { action: string; params?: unknown; isLinked?: boolean }) {
    // Events and panels don't need the widget with the products, which may still be loading.
    if (request.action === 'openEvent')
      return this.showEvent(Object(request.params), request.isLinked)
    if (sidePanels().performAction(request.action, request.params)) return
    const { storeFrontWidget } = pellmoraWidget
    if (storeFrontWidget) inBackground(storeFrontWidget.performAction(request))
    // The action shows its result in the store front, which may be out of sight.
    if (this.element.getBoundingClientRect().top > innerHeight / 4)
      scrollToShopWhenPossible(this.element)
  }

  private showEvent({ event_id, merchant_id }: Partial<EventAtStore>, isLinked?: boolean) {
    if (!event_id) return
    // Only a store of this site may sell tickets here. Without a list of the site's stores, the page trusts
    // the store that our own widget names, but not the store in a link, which anybody can write.
    const isTrusted = merchant_id && !isLinked && !this.siteStoreIds.length
    const storeIds = isTrusted ? [merchant_id] : this.siteStoreIds
    void this.openEvent(toEventLink(event_id, merchant_id, this.getMerchantId(), storeIds))
  }

  onPopUpReady(name: PopUpName, widget: PanelWidgets[PopUpName]) {
    const callbacks = {
      wineClub: this.wineClubReadyCallback,
      orderHistory: this.orderHistoryReadyCallback,
      giftCards: this.onGiftCardsReadyCallback,
      notifications: undefined,
      events: this.eventsReadyCallback,
    }
    void runMerchantCallback(callbacks[name] as MerchantCallback<unknown> | undefined, widget)
  }

  /** Shows the event that the page's URL names. It waits for the age check, except on sites that we host. */
  private showLinkedEvent() {
    const linked = this.findEventInUrl()
    // A page with its own list of events shows the event there.
    if (!linked || pellmoraWidget.eventsWidget) return
    const open = () => this.openEvent(linked)
    if (isUnderPellmoraHosting()) return void open()
    void sidePanels().ensureWidget('events')
    void this.afterAgeCheck.then(open).then(() => {
      this.hasShownLinkedEvent = true
    })
  }

  private placeChat() {
    if (!this.config.enableChat) return
    const id = 'pellmora-chat-manifest-container'
    const chatElement = document.getElementById(id) ?? createElement('div', id)
    if (!chatElement.isConnected) document.body.append(chatElement)
    pellmoraWidget.chat = new Chat(chatElement, this.config)
    pellmoraWidget.chat.deploy()
  }

  onPanelOpened(panel: PanelName) {
    if (panel === 'cart') void runMerchantCallback(this.goToCheckout, undefined)
  }

  /** Removes a closed event from the page's address, so that a reload doesn't show the event again. */
  onPanelClosed(panel: PanelName) {
    if (panel === 'events' && this.hasShownLinkedEvent) removeUrlParam('event-id')
  }

  /** Places the store front. Resolves when its page is ready, maybe before the products have loaded. */
  private showProducts() {
    const { showCheckAvailabilityButton, showSubscribeToBackToStock } = this.config
    const settings = {
      show_check_availability_button: showCheckAvailabilityButton,
      show_subscribe_to_back_to_stock: showSubscribeToBackToStock,
      check_notifications: true,
    }
    return new Promise<void>(resolve => {
      const storeFront = this.placeProducts(ELEMENT_ID, settings, () => {
        resolve()
        // Shows the store's message for shoppers also after the merchant's script has built the page again. In
        // a store front without a frame, the setting `check_notifications` shows the message only once.
        inBackground(storeFront.checkNotifications())
        this.trackReady('standAloneStoreFront')
        stats.trackLoadEvent('StoreFrontWidget')
        void runMerchantCallback(this.storeFrontReadyCallback, storeFront)
        // Loads before a shopper taps the button for it, so that the dialog opens at once.
        if (showCheckAvailabilityButton) inBackground(loadStoresDialog())
      })
      pellmoraWidget.storeFrontWidget = storeFront
      storeFront.on('openEvent', event => void this.showEvent(event))
      storeFront.on('checkAvailabilityInOtherLocations', ({ product }) => this.showStores(product))
    })
  }

  /** Shows the site's other stores that have a product. */
  private showStores(product: ProductRecord) {
    const stores = this.config.merchantConfigs?.map(({ merchant }) => merchant) ?? []
    const colors = BaseWidget.getColorScheme()
    const dialog = new CheckStoreAvailabilityWidget(product, this.getMerchantId(), stores, colors)
    void dialog.checkAvailability(({ merchant }) => {
      dialog.close()
      pellmoraWidget.storeSelector?.setCurrentStore(merchant, stores)
    })
  }
}
