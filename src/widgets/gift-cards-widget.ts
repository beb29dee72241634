import { storeWidgetClass } from './store-widget'

/** A store's gift cards: to buy one, or to redeem its code. */
export class GiftCardsWidget extends storeWidgetClass('GiftCards') {
  /**
   * Sets whether the merchant's page sells the cards itself. The merchant's callback `onGoToCheckout` then
   * gets each order.
   */
  readonly canUseExternalCheckout = this.reloadSafeMethod('canUseExternalCheckout')
}
