import { whenPageLoaded } from '../bridge/page-loaded'
import { ChatWidgetController } from '../chat/chat-widget-controller'
import { type ControllersByElementId, showPage } from '../common/show-page'
import { productTileElementSpec } from '../elements/catalogue/product-tile-element'
import { defineElement } from '../elements/define-element'
import { lazyView } from '../pieces/lazy-view'
import type { BodyIdsOf } from './served'

const controllers: ControllersByElementId<BodyIdsOf<'scripts/chat'>> = {
  'pellmora-chat': { Chat: ChatWidgetController },
}
// Shows products in a store's messages. Its code loads when a message first contains a product.
const ProductItem = lazyView(
  async () => (await import('../elements/catalogue/product-item')).ProductItem,
)
defineElement(productTileElementSpec(ProductItem))
whenPageLoaded(element => showPage(controllers, element))
