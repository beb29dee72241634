import { ProductCardWidget } from '../../widgets/product-card-widget'
import type { PanelPlan } from './panel-plan'

/** A single product, for pages without a store front. */
export const productCardPanel: PanelPlan<ProductCardWidget> = {
  id: 'pellmora-product-card',

  place(element, onReady) {
    const settings = { show_header: true, disable_location_hash_sync: true }
    return new ProductCardWidget(element, settings, onReady)
  },
}
