import type { ComponentType } from 'preact'
import { checkedElementSpec } from '../define-element'
import type { DeliveryPricesWithAddress } from './delivery-prices'
import { ModalLocation } from './modal-location'

/**
 * Describes the custom element with the delivery prices of a product. `view` is `DeliveryPricesWithAddress`, or
 * a `lazyView` that loads it.
 */
export function deliveryPricesElementSpec(view: ComponentType<DeliveryPricesWithAddress['props']>) {
  return checkedElementSpec({
    name: 'pm-elements.offer-type-offers-container',
    view,
    inputs: ['product', 'optionId', 'modalLocation'],
    defaults: { modalLocation: ModalLocation.underElement },
  })
}
