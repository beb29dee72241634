import { tracker } from '../bridge/analytics/analytics-dispatcher'
import { isOutermost } from '../bridge/page/main-window'
import { getCurrentURL } from '../bridge/page/page-address'
import { pellmoraWidget } from '../bridge/pellmora-widget'
import { translate } from '../bridge/store-site-url'
import type { PropertyQuery } from '../bridge/widget-calls'
import { orvix } from '../client/orvix'
import type { ProductRecord } from '../client/records/product'
import type { SearchParams } from '../client/records/search'
import { actions } from '../common/actions'
import { BaseWidgetController } from '../common/base-widget-controller'
import { pings } from '../common/send-ping-service'
import { showMessage } from '../common/show-message'
import { webNotification } from '../common/store-notification'
import { customerStore } from '../models/customer-store'
import { merchants } from '../models/merchants-service'
import { ASIDE_PLACE } from '../pieces/aside'
import { closeLayersWith } from '../pieces/close-layers-with'
import { waitUntilVisible } from '../pieces/fit-to-visible-part'
import { dismissLayersOfScreen } from '../pieces/layer'
import { announceChange } from '../tools/changes'
import { inBackground } from '../tools/in-background'
import { openURL } from '../tools/open-url'
import { inNextFrame } from '../view/next-frame'
import { runLater } from '../view/run-later'
import { States } from '../view/states'
import { addCoupon } from './add-coupon'
import { ContainersPage } from './containers-page'
import { StoreFrontNavigationService, type StoreFrontStates, searchLocation } from './navigation'
import { ProductPage } from './product-page'
import { SearchPage } from './search-page'
import { showCartRefusals } from './show-cart-refusals'
import { StoreFrontPage } from './store-front-page'
import { VisitedPages } from './visited-pages'

/** For a merchant's page that never says what it wants, in ms. */
const LONGEST_WAIT = 1000

/** A store's catalogue: what the store has arranged, searches, and a page for each product. */
export class StoreFrontWidgetController extends BaseWidgetController<'StoreFront'> {
  override readonly states = new States<StoreFrontStates>(
    {
      widget: {
        url: '/widget/:merchant_id',
        view: ({ merchant_id }) => <StoreFrontPage shop={this} merchantId={merchant_id} />,
      },
      'widget.containers': {
        url: '/containers?nav_path&style',
        view: params => <ContainersPage shop={this} {...params} />,
      },
      'widget.search': {
        url: '/search?query_params&query&nav_path&style',
        params: { section_text: undefined },
        view: params => <SearchPage shop={this} {...params} />,
      },
      'widget.product': {
        url: '/product/:product_id?nav_path&option_id&style',
        view: params => <ProductPage shop={this} {...params} />,
      },
    },
    {
      // A merchant's page that has us without a frame says what to show in its own address.
      fallback: () => translate(pellmoraWidget.__currentMerchantId, getCurrentURL()),
    },
  )

  readonly navigation = new StoreFrontNavigationService(this.states)
  readonly visitedPages = new VisitedPages(this.states)

  /** What the merchant's page is called, for our pages without a title of their own. */
  readonly siteTitle = document.title
  private hasWaited = false
  /** Whether the shop is still to hear what its store has to say, which stands above all else. */
  private isHearing?: boolean
  /** The merchant's page keeps a store's details, also what the shopper has heard of them since. */
  private readonly heard = new Set<unknown>()

  /**
   * Whether the merchant's page has said what belongs to the store front. It draws beside that, so
   * that nothing moves when the menu comes. Opened by itself, the page hears of no settings.
   */
  get canBeShown(): boolean {
    const isAlone = isOutermost() && !pellmoraWidget.init
    return isAlone || (this.baseWidgetInitialized && !this.isHearing) || this.hasWaited
  }

  override start() {
    super.start()
    runLater(LONGEST_WAIT, () => {
      this.hasWaited = true
    })
    pings().init('StoreFrontWidget', {
      user_agent: navigator.userAgent,
      url_origin: getCurrentURL(),
      hostname: location.hostname,
      deviceInfo: { browser: document.referrer },
    })
    customerStore().onCustomerChange(customer => pings().addCustomerData(customer))
    this.registerCalls()
    this.registerActions()
    showCartRefusals()
    this.states.onStateChange((_, from) => from && dismissLayersOfScreen())
    if (isOutermost()) closeLayersWith('pellmora-store-front')
    this.notifyReady()
  }

  protected override initializationParamsSet() {
    if (this.isHearing !== undefined || !this.getWidgetParam('check_notifications')) return
    this.isHearing = true
    const isHeard = () => {
      this.isHearing = false
      announceChange()
    }
    inBackground(this.checkNotifications(isHeard))
  }

  private registerCalls() {
    this.registerCall('openProduct', async id => this.openProduct({ id }))
    this.registerCall('propertyClick', async property => this.propertyClicked(property))
    this.registerCall('parseQuery', async query => searchLocation(query))
    this.registerCall('performAction', ({ action, params, isLinked }) =>
      isLinked
        ? actions().performLinked(action, params as object)
        : actions().performReceived(action, params as object),
    )
    this.registerCall('checkNotifications', () => this.checkNotifications())
  }

  /** What the backend's containers, banners and messages can have this page do. */
  private registerActions() {
    const { navigation } = this
    const service = actions()
    const search = (query: SearchParams, title?: string, section?: string) => {
      const step = { title, query: { ...query } }
      inBackground(navigation.navigateToSearch({ ...query }, undefined, [step], section))
    }
    service.registerAction('openCategory', ({ container_id, title, query_params }) => {
      inBackground(navigation.navigateToContainer({ id: container_id, title, query: query_params }))
    })
    service.registerAction('openProducts', ({ query_params, title, section_text }) =>
      search(query_params, title, section_text),
    )
    service.registerAction('openProductsQuery', ({ query_params, title }) =>
      search(query_params, title),
    )
    service.registerAction('openProductSearch', params => {
      const { text } = params
      inBackground(
        navigation.navigateToSearch({ ...params }, text, [{ title: text, query: { ...params } }]),
      )
    })
    service.registerAction('openBasicCategory', ({ basic_category }) => {
      const query = { basic_category: [basic_category] }
      const step = { title: basic_category, query }
      inBackground(navigation.navigateToSearch(query, basic_category, [step]))
    })
    service.registerAction('openProduct', product => this.openProduct(product))
    service.registerAction('openURL', ({ url, name }) => openURL(url, name))
    service.registerAction('openEvent', ({ event_id, merchant_id }) => {
      inBackground(this.makeCall('openEvent', { event_id, merchant_id }))
    })
    service.registerAction('useCoupon', addCoupon)
    service.registerAction('showMessage', showMessage)
  }

  /** Known by its id alone, or with all that a tile has shown of it. */
  openProduct(product: ProductRecord) {
    if (product.merchants) this.navigation.rememberProduct(product)
    inBackground(this.navigation.navigateToProduct(product.id))
  }

  propertyClicked({ valArray, queryParams, queryParamsBase }: PropertyQuery) {
    const steps = valArray.map((value, place) => ({
      id: value,
      title: value,
      filter: true,
      query: { ...queryParams[place], views: ['explore'] },
    }))
    const path = [{ id: 'Explore', title: 'Explore', query: {} }, ...steps]
    inBackground(this.navigation.navigateToSearch(queryParamsBase, undefined, path))
  }

  onHeightChange(height: number) {
    if (!isOutermost()) inBackground(this.makeCall('innerHeightChanged', height))
  }

  checkAvailabilityInOtherLocations(product: ProductRecord) {
    inBackground(this.makeCall('checkAvailabilityInOtherLocations', { product }))
  }

  /** Shows what the store has to say to this shopper, once. `isHeard` is told when that is there. */
  private async checkNotifications(isHeard = () => {}) {
    const notification = await this.findNews()
    if (!notification) return isHeard()
    // Who is further down keeps what she looks at where it is.
    if (this.canBeShown) await waitUntilVisible(document.querySelector(`.${ASIDE_PLACE}`)!)
    else await new Promise<void>(inNextFrame)
    // Not in the name of the store's other news, which the page around us may not have.
    const closed = webNotification(notification, (name, params) =>
      inBackground(actions().performAction(name, params)),
    )
    isHeard()
    await closed
    tracker().trackEvent('AppMessage', 'displayed', notification)
    inBackground(orvix().merchants.appNotificationViewed(notification.merchant_id))
  }

  private async findNews() {
    const merchant_id = this.states.current?.params.merchant_id as string | undefined
    if (!merchant_id) return undefined
    const store = await merchants()
      .getMerchant(merchant_id)
      .catch(() => undefined)
    const { app_notification } = store ?? {}
    if (!app_notification || this.heard.has(app_notification.id)) return undefined
    // A merchant's router asks again with each visit, while this may still stand there.
    this.heard.add(app_notification.id)
    return { ...app_notification, merchant_id, notification_id: app_notification.id }
  }
}
