import type { ActionsOf } from '../bridge/action-table'
import { tracker } from '../bridge/analytics/analytics-dispatcher'
import { isOurOutermostWindow } from '../bridge/page/main-window'
import { getCurrentURL } from '../bridge/page/page-address'
import { pellmoraWidget } from '../bridge/pellmora-widget'
import { translate } from '../bridge/store-site-url'
import type { ActionRequest, PropertyQuery } from '../bridge/widget-calls'
import { orvix } from '../client/orvix'
import type { ProductRecord } from '../client/records/product'
import type { SearchParams } from '../client/records/search'
import { actionsService } from '../common/actions-service'
import { BaseWidgetController } from '../common/base-widget-controller'
import { usageStatistics } from '../common/send-ping-service'
import { showWidgetNotification } from '../common/store-notification'
import { customerStore } from '../models/customer-store'
import { merchantsService } from '../models/merchants-service'
import { closeLayersWhenRemoved } from '../pieces/close-layers-when-removed'
import { dismissLayersOfScreen } from '../pieces/layer'
import { PAGE_TOP_CLASS } from '../pieces/show-at-page-top'
import { waitUntilVisible } from '../pieces/wait-until-visible'
import { announceChange } from '../tools/changes'
import { inBackground } from '../tools/in-background'
import type { PublicText } from '../tools/public-text'
import { inNextFrame } from '../view/next-frame'
import { Router } from '../view/router'
import { runLater } from '../view/run-later'
import { ContainersPage } from './containers-page'
import {
  StoreFrontNavigationService,
  type StoreFrontScreens,
  toSearchUrlParams,
} from './navigation'
import { ProductPage } from './product-page'
import { safeLinkAction } from './safe-link-action'
import { SearchPage } from './search-page'
import { showCartErrors } from './show-cart-errors'
import { StoreFrontLayout } from './store-front-layout'
import { tappedPageActions } from './tapped-page-actions'
import { VisitedPages } from './visited-pages'

/** How long the store front stays hidden while it waits for the merchant's settings and the store's message. */
const SETTINGS_TIMEOUT_MS = 1000

/** The store front: its home page, searches, and a page for each product. */
export class StoreFrontWidgetController extends BaseWidgetController<'StoreFront'> {
  override readonly router = new Router<StoreFrontScreens>(
    {
      widget: {
        url: '/widget/:merchant_id',
        view: ({ merchant_id }) => <StoreFrontLayout controller={this} merchantId={merchant_id} />,
      },
      'widget.containers': {
        url: '/containers?nav_path&style',
        view: params => <ContainersPage controller={this} {...params} />,
      },
      'widget.search': {
        url: '/search?query_params&query&nav_path&style',
        params: { section_text: undefined },
        view: params => <SearchPage controller={this} {...params} />,
      },
      'widget.product': {
        url: '/product/:product_id?nav_path&option_id&style',
        view: params => <ProductPage controller={this} {...params} />,
      },
    },
    {
      // If the URL's hash names no screen, the URL's parameters do: "?category=wine" opens a search.
      fallback: () => translate(pellmoraWidget.__currentMerchantId, getCurrentURL()),
    },
  )

  readonly navigation = new StoreFrontNavigationService(this.router)
  readonly visitedPages = new VisitedPages(this.router)

  /** The title of the merchant's page, for screens that have no title of their own. */
  readonly siteTitle = document.title
  private haveSettingsTimedOut = false
  /** Whether the store's message for shoppers is still loading. Undefined before it is requested. */
  private isMessageLoading?: boolean
  /** Without these ids, a message would show again: the store's cached record still has it. */
  private readonly seenMessageIds = new Set<unknown>()

  /**
   * The store front waits for the merchant's settings and the store's message: a menu or a message that
   * appeared later would push down the products.
   */
  get canBeShown(): boolean {
    // Without a merchant's page around the store front, no settings come.
    const isAlone = isOurOutermostWindow() && !pellmoraWidget.init
    return (
      isAlone || (this.baseWidgetInitialized && !this.isMessageLoading) || this.haveSettingsTimedOut
    )
  }

  override start() {
    super.start()
    runLater(SETTINGS_TIMEOUT_MS, () => {
      this.haveSettingsTimedOut = true
    })
    usageStatistics().init('StoreFrontWidget', {
      user_agent: navigator.userAgent,
      url_origin: getCurrentURL(),
      hostname: location.hostname,
      deviceInfo: { browser: document.referrer },
    })
    customerStore().onCustomerChange(customer => usageStatistics().addCustomerData(customer))
    this.registerMerchantPageCalls()
    this.registerTapActions()
    showCartErrors()
    this.router.onStateChange((_, from) => from && dismissLayersOfScreen())
    if (isOurOutermostWindow()) closeLayersWhenRemoved('pellmora-store-front')
    this.notifyReady()
  }

  protected override initializationParamsSet() {
    if (this.isMessageLoading !== undefined || !this.getWidgetParam('check_notifications')) return
    this.isMessageLoading = true
    const onShown = () => {
      this.isMessageLoading = false
      announceChange()
    }
    inBackground(this.checkNotifications(onShown))
  }

  private registerMerchantPageCalls() {
    this.registerCall('openProduct', async id => this.openProduct({ id }))
    this.registerCall('propertyClick', async property => this.propertyClicked(property))
    this.registerCall('parseQuery', async query => toSearchUrlParams(query))
    this.registerCall('checkNotifications', () => this.checkNotifications())
  }

  protected override performReceivedAction(request: ActionRequest) {
    const allowed = request.isLinked ? safeLinkAction(request) : request
    return allowed && super.performReceivedAction(allowed)
  }

  /** Registers what a tap on a tile, a banner or a button of the store's message can do. */
  private registerTapActions() {
    const { navigation } = this
    const openSearch = (query: SearchParams, title?: string, sectionText?: string) => {
      const step = { title, query: { ...query } }
      inBackground(navigation.navigateToSearch({ ...query }, undefined, [step], sectionText))
    }
    const shopActions: ActionsOf<'shop'> = {
      openProduct: product => this.openProduct(product),
      openProducts: ({ query_params, title, section_text }) =>
        openSearch(query_params, title, section_text),
      openProductsQuery: ({ query_params, title }) => openSearch(query_params, title),
      openProductSearch: params => {
        const { text } = params
        const step = { title: text, query: { ...params } }
        inBackground(navigation.navigateToSearch({ ...params }, text, [step]))
      },
      openBasicCategory: ({ basic_category }) => {
        const query = { basic_category: [basic_category] }
        const step = { title: basic_category, query }
        inBackground(navigation.navigateToSearch(query, basic_category, [step]))
      },
      openCategory: ({ container_id, title, query_params }) => {
        const container = { id: container_id, title, query: query_params }
        inBackground(navigation.navigateToContainer(container))
      },
      openEvent: ({ event_id, merchant_id }) => {
        inBackground(this.makeCall('openEvent', { event_id, merchant_id }))
      },
    }
    actionsService().registerActions({ ...shopActions, ...tappedPageActions })
  }

  /** If `product` has a store with prices, its page shows this record until the full one has loaded. */
  openProduct(product: ProductRecord) {
    if (product.merchants) this.navigation.rememberProduct(product)
    inBackground(this.navigation.navigateToProduct(product.id))
  }

  /** Lists all products that have the property which the shopper has tapped. */
  propertyClicked({ valArray, queryParams, queryParamsBase }: PropertyQuery) {
    const steps = valArray.map((value, index) => ({
      id: value,
      title: value,
      filter: true,
      query: { ...queryParams[index], views: ['explore'] },
    }))
    const path = [{ id: 'Explore', title: 'Explore', query: {} }, ...steps]
    inBackground(this.navigation.navigateToSearch(queryParamsBase, undefined, path))
  }

  onHeightChange(height: number) {
    if (!isOurOutermostWindow()) inBackground(this.makeCall('innerHeightChanged', height))
  }

  checkAvailabilityInOtherLocations(product: ProductRecord) {
    inBackground(this.makeCall('checkAvailabilityInOtherLocations', { product }))
  }

  /**
   * Shows the store's message for shoppers, unless they have seen it. `onShown` is called when the message is
   * on the page, or if there is none.
   */
  private async checkNotifications(onShown = () => {}) {
    const notification = await this.takeNewMessage()
    if (!notification) return onShown()
    // Waits until the shopper has scrolled to the top of the page: otherwise the message would push down what
    // they are looking at.
    if (this.canBeShown) await waitUntilVisible(document.querySelector(`.${PAGE_TOP_CLASS}`)!)
    else await new Promise<void>(inNextFrame)
    const closed = showWidgetNotification(notification, (name, params) =>
      inBackground(actionsService().performAction(name, params)),
    )
    onShown()
    await closed
    tracker().trackEvent('AppMessage', 'displayed', notification.id as PublicText)
    inBackground(orvix().merchants.appNotificationViewed(notification.merchant_id))
  }

  /** Returns the store's message if it is new to the shopper, and marks it as seen. */
  private async takeNewMessage() {
    const merchant_id = this.router.current?.params.merchant_id as string | undefined
    if (!merchant_id) return undefined
    const store = await merchantsService()
      .getMerchant(merchant_id)
      .catch(() => undefined)
    const { app_notification } = store ?? {}
    if (!app_notification || this.seenMessageIds.has(app_notification.id)) return undefined
    // Marked before the message shows, because `checkNotifications` can be called again while the message is
    // still open.
    this.seenMessageIds.add(app_notification.id)
    return { ...app_notification, merchant_id, notification_id: app_notification.id }
  }
}
