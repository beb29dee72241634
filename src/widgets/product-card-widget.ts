import type { InitializationParams } from '../bridge/initialization-params'
import { buildURL } from '../bridge/page/document-head'
import { inBackground } from '../tools/in-background'
import { BaseWidget } from './base-widget'

/** One product of a store, in a frame that a pop-up or a panel of the merchant's page holds. */
export class ProductCardWidget extends BaseWidget<'ProductCard'> {
  private hasWayBack = false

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
    this.registerMessages(['propertyClick', 'openUs', 'closeUs', 'goBack'])
    // What was said before the card was there, it has not heard.
    this.anyWidget.registerCall('innerReady', () => {
      if (this.hasWayBack) inBackground(this.makeCall('enableGoBack'))
    })
  }

  showProduct(merchantId: string, productId: string) {
    this.updateLocationHash(`#/widget/${merchantId}/product/${productId}`)
  }

  /** A product by itself, whichever stores sell it. */
  offerProduct(productId: string) {
    this.updateLocationHash(`#/widget/product/${productId}`)
  }

  enableGoBack() {
    this.hasWayBack = true
    return this.makeCall('enableGoBack')
  }

  /** The card has a way back from now on. */
  onGoBack(callback: () => void) {
    inBackground(this.enableGoBack())
    this.on('goBack', callback)
  }

  /** The card has no use for these: it is as it is, open or not. */
  opened() {
    return this.makeCall('opened')
  }

  closed() {
    return this.makeCall('closed')
  }
}
