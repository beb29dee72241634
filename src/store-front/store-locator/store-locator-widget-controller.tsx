import { color_scheme } from '../../bridge/colors/color-scheme'
import { isOurOutermostWindow } from '../../bridge/page/main-window'
import { WidgetEndpoint } from '../../bridge/widget-endpoint'
import { actionsService } from '../../common/actions-service'
import { BaseWidgetController } from '../../common/base-widget-controller'
import { closeOnEscape } from '../../common/close-on-escape'
import { modals } from '../../common/modal-service'
import { showMessage } from '../../common/show-message'
import { cartStore } from '../../models/cart-store'
import { onPossibleSignOut } from '../../models/on-possible-sign-out'
import { lazyView } from '../../pieces/lazy-view'
import { WidgetHeader } from '../../pieces/widget-header'
import type { StoreQuery } from '../../stores/locator/store-finder'
import { StorePicker } from '../../stores/locator/store-picker'
import { inBackground } from '../../tools/in-background'
import { readRouteJson } from '../../tools/route-json'
import { Outlet } from '../../view/outlet'
import { Router } from '../../view/router'
import { CartAnnouncer } from '../cart-announcer'
import { showCartErrors } from '../show-cart-errors'
import { SingleStoreCart } from './single-store-cart'

const StoreProducts = lazyView(async () => (await import('./products-at-store')).ProductsAtStore)

interface StoreLocatorScreens {
  /** An empty page, until the merchant's page has sent the products to look for. */
  widget: object
  'widget.map': { query_params?: string; merchant_ids?: string }
}

/** A map of the stores near the shopper that sell certain products, in the merchant's page or over it. */
export class StoreLocatorWidgetController extends BaseWidgetController<'StoreLocator'> {
  override readonly router = new Router<StoreLocatorScreens>({
    widget: { url: '/widget' },
    'widget.map': {
      url: '/map?query_params&merchant_ids',
      view: params => this.baseWidgetInitialized && this.renderPicker(params),
    },
  })

  private displayMode: 'inline' | 'modal' = 'modal'
  /** Counts the sign-outs: after each, the next shopper gets a new map, without the last one's address. */
  private signOutCount = 0

  override start() {
    super.start()
    cartStore.provide(() => new SingleStoreCart(this.widgetName))
    closeOnEscape(() => this.isInline || this.close())
    onPossibleSignOut(() => {
      this.signOutCount++
      // On phones, the search is in a modal.
      modals().hide()
    })
    this.registerCall('setDisplayMode', async mode => {
      this.displayMode = mode
    })
    // This page reads the search from its own URL, but merchants' scripts may still make this call.
    this.registerCall('setQueryParams', async () => {})
    // Merchants' scripts can also send colours and settings to the map on this page, under its own name.
    const map = new WidgetEndpoint('StorePicker', isOurOutermostWindow())
    map.registerCall('setColorScheme', async colors => color_scheme.update(colors))
    map.registerCall('setInitializationParams', async params =>
      this.__setInitializationParams(params),
    )
    actionsService().registerActions({ showMessage })
    showCartErrors()
    this.notifyReady()
  }

  protected override initializationParamsSet() {
    this.displayMode = this.getWidgetParam('display_mode') || this.displayMode
  }

  private get isInline() {
    return this.displayMode === 'inline'
  }

  private readonly close = () => inBackground(this.makeCall('closeUs'))

  private renderPicker({ query_params, merchant_ids }: StoreLocatorScreens['widget.map']) {
    const query: StoreQuery = {
      type: this.getWidgetParam('offer_type'),
      merchantIds: merchant_ids?.split(',').filter(Boolean),
      queryParams: query_params
        ? (readRouteJson(query_params) as StoreQuery['queryParams'])
        : undefined,
    }
    return (
      <StorePicker
        key={JSON.stringify([query, this.signOutCount])}
        query={query}
        hasHeader={!this.isInline}
        markers={this.getWidgetParam('markers')}
        StoreProducts={StoreProducts}
      />
    )
  }

  override view() {
    return (
      <div class="pm-screen">
        {!this.isInline && (
          <WidgetHeader merchantName="Find a store near you" onClose={this.close} />
        )}
        <Outlet router={this.router} />
        <CartAnnouncer />
      </div>
    )
  }
}
