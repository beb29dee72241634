import type { ColorSchemeMap } from '../bridge/colors/default-colors'
import { pellmoraWidget } from '../bridge/pellmora-widget'
import type { SearchParams } from '../client/records/search'
import '../tools/late-scripts'
import { inBackground } from '../tools/in-background'
import { importWithRetry } from '../widgets/import-with-retry'
import type { Panel } from '../widgets/panel'
import type { StoreLocatorWidget } from '../widgets/store-locator-widget'
import { chosenStoreId, forgetRemovedStore } from '../widgets/store-picker/chosen-store'
import { PageDeployer } from './base/page-deployer'
import type { DeployerWithPanels } from './panels/panel-definition'
import { addPanelSlots } from './panels/slots'
import { reportMissing } from './site/page-advice'
import { StoreLocatorProvider } from './site/providers'
import { ensureMenu, placeCartButton } from './site/side-menu'

declare module '../bridge/pellmora-widget' {
  interface SdkGlobal {
    /** The panel around the map. On a page with several maps, this is the panel of the last one. */
    storeLocatorContainer?: Panel
    /** The map's widget. On the page of a single product, this is the `StoreLocator` until its map loads. */
    storeLocatorWidget?: StoreLocatorWidget | StoreLocator
  }
}

type MapMode = 'inline' | 'modal'
type MapQuery = NonNullable<StoreLocatorWidget['queryParams']>

interface LocatorParams {
  /** The id of the site's configuration at the backend. */
  webId?: string
  /** `inline`: a part of the page. `modal`: opens over the page. With a `webId`, it is always `inline`. */
  mode?: MapMode
  /**
   * Which stores the map shows: "supply_chain" for all shops, bars and restaurants that have the products, or
   * "products" for the stores nearby that sell them online.
   */
  offer_type?: string
  /** Pictures for the map's markers: "bar" for bars, and "current_bar" for a bar that is selected. */
  markers?: Record<string, string>
  color_scheme?: Partial<ColorSchemeMap>
  /** The element for the panels of the cart and the account. By default it is the page's body. */
  containersParent?: Element
}

/** Few sites have a map of stores, so the code that places it loads late. */
const loadMapCode = () => import('./place-store-map')

/** Places a map of stores on a merchant's page, or over the page, with a cart for the stores' products. */
export class StoreLocator extends PageDeployer implements DeployerWithPanels {
  readonly hidesPanelViews = true
  mode: MapMode
  readonly containersParent: Element
  /** Called when the cart's panel reports something, like "addToCart". Set by pages that also show a product. */
  onPanelMessage?: DeployerWithPanels['onPanelMessage']
  private query: SearchParams | MapQuery = {}
  mapWidget?: StoreLocatorWidget
  /** The panel around the map. */
  panel?: Panel

  constructor(
    readonly element: HTMLElement,
    readonly params: LocatorParams = {},
  ) {
    const { webId, color_scheme: colorScheme, mode = 'modal' } = params
    const config = { webId, colorScheme }
    super(new StoreLocatorProvider(config))
    this.mode = webId ? 'inline' : mode
    this.containersParent = params.containersParent ?? document.body
  }

  /** The map's name for the backend and analytics, and not a URL's origin. */
  getOrigin() {
    return `storelocator://${location.hostname}`
  }

  /** The id of the store whose products are in the cart. Empty until the shopper adds a first product. */
  getCartStoreId() {
    return chosenStoreId() ?? ''
  }

  /** Places a map of the stores with products that match `query`. Later calls change the query. */
  override deploy(query: SearchParams | MapQuery = {}) {
    this.query = query
    if (this.mapWidget) return this.mapWidget.setQueryParams(this.widgetQuery)
    // Starts now, so that the code is here when the site's key and configuration are.
    inBackground(loadMapCode())
    super.deploy()
  }

  protected override async loadConfig() {
    await super.loadConfig()
    await forgetRemovedStore(this.siteStoreIds)
  }

  /** The query in the form that the map's widget expects. */
  get widgetQuery(): MapQuery {
    const { query } = this
    const isCompleteQuery = 'entity_id' in query || 'products_params' in query
    return (isCompleteQuery ? query : { products_params: query }) as MapQuery
  }

  /** Called by `deploy` when the site's configuration has loaded. */
  _deploy() {
    const { element, params } = this
    if (reportMissing('StoreLocator', { element })) return
    if (!params.webId) this.sendPageName()
    this.setUpPage('StoreLocator', 'store_locator')
    // The panels' parent may be this element, too.
    element.replaceChildren()
    addPanelSlots('pellmora-containers-parent', ['cart', 'customerProfile'], this.containersParent)
    this._deployMenu()
    void importWithRetry(loadMapCode, () => element).then(({ placeStoreMap }) =>
      placeStoreMap(this),
    )
  }

  /**
   * Places the side menu with only one button, for the cart, whatever the site's configuration says. The
   * button shows as soon as the cart's content is known.
   */
  override _deployMenu() {
    const hasButton = Boolean(pellmoraWidget.cartButton)
    placeCartButton(ensureMenu(this.provider.widgetName), true)
    if (!hasButton) pellmoraWidget.cartButton?.hide()
  }

  toggle() {
    this.panel?.toggle()
  }

  isInInlineMode() {
    return this.mode === 'inline'
  }

  changeMode(mode: MapMode) {
    this.mode = mode
    if (this.mapWidget) inBackground(this.mapWidget.setDisplayMode(mode))
    this.panel?.setDisplayMode(mode)
  }
}
