import { storeWidgetClass } from './store-widget'

/** A store's gift cards: to buy one, or to redeem its code. */
export class GiftCardsWidget extends storeWidgetClass('GiftCards') {
  /** Whether cards are bought on the merchant's own checkout page, to which `goToCheckout` leads. */
  readonly canUseExternalCheckout = this.repeatingMethodFor('canUseExternalCheckout')
}
