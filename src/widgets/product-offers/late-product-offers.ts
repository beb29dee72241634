/*
 * Wraps the widget's dynamic import, so this module doesn't import it statically.
 */
import { lateClass } from '../late-class'

export const ProductOffersInlineWidget = lateClass(
  async () => (await import('./product-offers-inline-widget')).ProductOffersInlineWidget,
  ['onSwitchCart', 'onAddressChanged', 'setMerchant', 'revert'],
)
