import type { InitializationParams } from '../../bridge/initialization-params'
import { getCurrentURL, getQueryStringParam } from '../../bridge/page/page-address'
import { decodePercentEscapes } from '../../tools/decode-percent-escapes'
import { CustomElementWidget } from './custom-element-widget'

interface CheckoutParams extends InitializationParams {
  merchantId?: string
}

/**
 * The parameters with which a link names the item for sale: "?event-id=12" sells tickets for that event. If
 * there are several, the first in this list counts.
 */
const ITEM_PARAMS = [
  ['gift-card-id', 'gift-card'],
  ['wine-club-id', 'wine-club'],
  ['club-id', 'wine-club'],
  ['event-id', 'event'],
] as const

/** Sells a single item without a cart, like a gift card. The page's URL names the item. */
export class CheckoutInlineWidget extends CustomElementWidget<'Checkout'> {
  constructor(element: string | Element, params: CheckoutParams = {}, onReady?: () => void) {
    super('Checkout', element, params, onReady)
    this.handleElementActions()
    this.registerMessages(['goToLogin'])
    this.customElement = this.addElement('checkout', {
      merchantId: params.merchantId,
      ...findLinkedItem(),
    })
  }
}

function findLinkedItem() {
  for (const [name, context] of ITEM_PARAMS) {
    const id = getQueryStringParam(name, getCurrentURL())
    if (id) return { context, contextId: decodePercentEscapes(id) }
  }
  return { context: 'products' }
}
