import type { InitializationParams } from '../bridge/initialization-params'
import { buildURL } from '../bridge/page/document-head'
import type { Argument } from '../bridge/widget-endpoint'
import { inBackground } from '../tools/in-background'
import { BaseWidget } from './base-widget'

/** One product of a store, for a pop-up or a panel of the merchant's page. */
export class ProductCardWidget extends BaseWidget<'ProductCard'> {
  /** Called when the shopper taps a property of the product, like its region. */
  declare propertyClickCallback?: (property: Argument<'ProductCard', 'propertyClick'>) => void
  private canGoBack = false

  constructor(
    element: string | Element,
    params: InitializationParams<'ProductCard'> = {},
    onReady?: (widget: ProductCardWidget) => void,
  ) {
    super({
      name: 'ProductCard',
      element,
      iframe_id: 'pellmora-product-card-iframe',
      widget_base_url: buildURL('product_card'),
      initialization_params: params,
      on_ready: onReady,
    })
    // `openUs` and `closeUs` ask the merchant's page to open or close the panel around this widget.
    this.registerMessages(['propertyClick', 'openUs', 'closeUs', 'goBack'])
    // Whenever the card's page loads, it starts without its back button.
    this.asAnyWidget.registerCall('innerReady', () => {
      if (this.canGoBack) inBackground(this.makeCall('enableGoBack'))
    })
  }

  showProduct(merchantId: string, productId: string) {
    this.updateLocationHash(`#/widget/${merchantId}/product/${productId}`)
  }

  /** Shows a product without a store, on pages where the shopper chooses the store later. */
  offerProduct(productId: string) {
    this.updateLocationHash(`#/widget/product/${productId}`)
  }

  enableGoBack() {
    this.canGoBack = true
    return this.makeCall('enableGoBack')
  }

  /** Sets the callback for the card's back button, and shows that button. */
  onGoBack(callback: () => void) {
    inBackground(this.enableGoBack())
    this.on('goBack', callback)
  }
}
