import { ProductCardWidget } from '../../widgets/product-card-widget'
import type { PanelPlan } from './panel-plan'

/** One bottle, over a page that has no shop to show it in. */
export const productCardPanel: PanelPlan<ProductCardWidget> = {
  id: 'pellmora-product-card',

  place(element, onReady) {
    const settings = { show_header: true, disable_location_hash_sync: true }
    return new ProductCardWidget(element, settings, onReady)
  },
}
