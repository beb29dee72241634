import { storeWidgetClass } from './store-widget'

/** A store's gift cards: to buy one, or to redeem its code. */
export class GiftCardsWidget extends storeWidgetClass('GiftCards') {
  /** With `true`, the merchant's page sells cards itself: `onGoToCheckout` gets the chosen card. */
  readonly canUseExternalCheckout = this.reloadSafeMethod('canUseExternalCheckout')
}
