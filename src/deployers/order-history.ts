/*
 * Builds the order list inside the merchant's element and connects its messages to the page.
 * `placeWidget` creates the widget, publishes it on `pellmoraWidget` and then listens to it.
 * Product taps go through `redirectToProduct` to the shop, sign-in requests go to the side panels,
 * and height changes go to the inherited `setHeight`.
 */
import { pellmoraWidget } from '../bridge/pellmora-widget'
import { OrderHistoryWidget } from '../widgets/order-history-widget'
import { FeatureDeployer } from './base/feature-deployer'
import { type MerchantCallback, runMerchantCallback } from './base/merchant-callback'
import { sidePanels } from './panels/side-panels'
import type { DeployerConfig } from './site/provider-config'
import { OrderHistoryProvider } from './site/providers'

declare module '../bridge/pellmora-widget' {
  interface SdkGlobal {
    orderHistoryWidget?: OrderHistoryWidget
  }
}

/** Places a list of the shopper's past orders on a merchant's page. */
export class OrderHistory extends FeatureDeployer {
  protected readonly styleSheet = 'order_history'
  orderHistoryReadyCallback?: MerchantCallback<OrderHistoryWidget>
  readonly onOrderHistoryReady = this.setterOf('orderHistoryReadyCallback')

  constructor(element: HTMLElement, config: DeployerConfig) {
    super(element, config, OrderHistoryProvider)
  }

  redirectToProduct(productId: string) {
    this.openInShop(productId)
  }

  protected placeWidget(onShown: () => void) {
    const settings = {
      merchant_id: this.getMerchantId(),
      disable_location_hash_sync: true,
      show_header: false,
      enable_dynamic_height: this.config.enableDynamicHeight,
    }
    // The callback reads `orders`, so it must not run before the constructor has returned: the
    // constant has no value until then. `onShown` comes before the merchant's own callback.
    const orders = new OrderHistoryWidget(this.element, settings, () => {
      onShown()
      void runMerchantCallback(this.orderHistoryReadyCallback, orders)
    })
    pellmoraWidget.orderHistoryWidget = orders
    this.reserveHeight(this.element)
    orders.on('openProduct', ({ id }) => this.redirectToProduct(id))
    orders.on('innerHeightChanged', this.setHeight)
    orders.on('goToLogin', () => void sidePanels().signIn('orderHistory'))
    // Leaves the current page for the root of its site: from "/account/orders" the shopper lands
    // on "/".
    orders.on('openViews', () => location.assign(location.origin))
  }
}
