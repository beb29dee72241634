import { storeWidgetClass } from './store-widget'

/** A store's gift cards: to buy one, or to redeem its code. */
export class GiftCardsWidget extends storeWidgetClass('GiftCards') {
  /** With `true`, the merchant's page sells gift cards itself: its callback `onGoToCheckout` gets each order. */
  readonly canUseExternalCheckout = this.reloadSafeMethod('canUseExternalCheckout')
}
