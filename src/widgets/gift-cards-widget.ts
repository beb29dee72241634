import { storeWidgetClass } from './store-widget'

/** A store's gift cards: to buy one, or to redeem its code. */
export class GiftCardsWidget extends storeWidgetClass('GiftCards') {
  /** After a call with `true`, the merchant's page gets each order by `onGoToCheckout`, and sells the card. */
  readonly canUseExternalCheckout = this.reloadSafeMethod('canUseExternalCheckout')
}
