import { ProductCardWidget } from '../../widgets/product-card-widget'
import type { PanelDefinition } from './panel-definition'

/** A single product, for pages without a store front. */
export const productCardPanel: PanelDefinition<ProductCardWidget> = {
  idPrefix: 'pellmora-product-card',

  createWidget(element, onReady) {
    const settings = { show_header: true, disable_location_hash_sync: true }
    return new ProductCardWidget(element, settings, onReady)
  },
}
