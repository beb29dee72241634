import type { InitializationParams } from '../bridge/initialization-params'
import { buildURL } from '../bridge/page/document-head'
import { inBackground } from '../tools/in-background'
import { BaseWidget } from './base-widget'

/** One product of a store, for a pop-up or a panel of the merchant's page. */
export class ProductCardWidget extends BaseWidget<'ProductCard'> {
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
    // With `openUs` and `closeUs`, the card's page asks for its panel to be opened or closed.
    this.registerMessages(['propertyClick', 'openUs', 'closeUs', 'goBack'])
    // Repeats a call that was made before the card's page had loaded.
    this.commonCalls.registerCall('innerReady', () => {
      if (this.canGoBack) inBackground(this.makeCall('enableGoBack'))
    })
  }

  showProduct(merchantId: string, productId: string) {
    this.updateLocationHash(`#/widget/${merchantId}/product/${productId}`)
  }

  /**
   * Shows a product that doesn't belong to a store yet, on pages where the shopper chooses the store later.
   * `showProduct` shows it as one store sells it.
   */
  offerProduct(productId: string) {
    this.updateLocationHash(`#/widget/product/${productId}`)
  }

  /** Shows the card's back button. */
  enableGoBack() {
    this.canGoBack = true
    return this.makeCall('enableGoBack')
  }

  /** Sets the callback for the card's back button, and shows that button. */
  onGoBack(callback: () => void) {
    inBackground(this.enableGoBack())
    this.on('goBack', callback)
  }

  /**
   * Each widget in a panel is told when the panel has opened or closed. The product card's page does nothing
   * with these two calls.
   */
  opened() {
    return this.makeCall('opened')
  }

  closed() {
    return this.makeCall('closed')
  }
}
