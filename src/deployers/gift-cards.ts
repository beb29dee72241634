/*
 * Places the gift card widget in the merchant's element and ties it to the page. The widget is
 * created first, then published on `pellmoraWidget`, and then gets its height and checkout
 * handlers. When it is ready, the base class hears of it before the merchant's callback does.
 */
import { pellmoraWidget } from '../bridge/pellmora-widget'
import { GiftCardsWidget } from '../widgets/gift-cards-widget'
import { FeatureDeployer } from './base/feature-deployer'
import { type MerchantCallback, runMerchantCallback } from './base/merchant-callback'
import { goToCheckoutPage, hasCheckoutPage } from './links/checkout-page'
import type { DeployerConfig } from './site/provider-config'
import { GiftCardsProvider } from './site/providers'

declare module '../bridge/pellmora-widget' {
  interface SdkGlobal {
    giftCardsWidget?: GiftCardsWidget
  }
}

/** Places a form on a merchant's page, for shoppers who buy a store's gift card or redeem its code. */
export class GiftCards extends FeatureDeployer {
  protected readonly styleSheet = 'gift_cards'
  giftCardsReadyCallback?: MerchantCallback<GiftCardsWidget>
  readonly onGiftCardsReady = this.setterOf('giftCardsReadyCallback')

  constructor(element: HTMLElement, config: DeployerConfig) {
    super(element, config, GiftCardsProvider)
  }

  protected placeWidget(onShown: () => void) {
    const settings = {
      merchant_id: this.getMerchantId(),
      disable_location_hash_sync: true,
      show_header: false,
      enable_dynamic_height: this.config.enableDynamicHeight,
    }
    // `cards` is used inside its own ready function, so the widget may call this function only
    // after the constructor has returned.
    const cards = new GiftCardsWidget(this.element, settings, () => {
      onShown()
      void runMerchantCallback(this.giftCardsReadyCallback, cards)
    })
    pellmoraWidget.giftCardsWidget = cards
    this.reserveHeight(this.element)
    cards.on('innerHeightChanged', this.setHeight)
    if (hasCheckoutPage(this.config.enableGiftCardCheckoutRedirection))
      cards.canUseExternalCheckout(true)
    // Gift card 7 opens `/checkout/?gift-card-id=7`. The store's id is added only if
    // `storeIdForLink` returns one, because `shopLink` leaves out missing values.
    cards.on('goToCheckout', ({ merchantId, giftCard }) =>
      goToCheckoutPage('gift-card', giftCard.id, this.storeIdForLink(merchantId)),
    )
  }
}
