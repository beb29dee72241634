/*
 * Runs the gift cards' page: a router picks the merchant from the address, and the page shows that
 * merchant's cards. A purchase goes one of two ways, to the merchant's page if that has announced
 * its own checkout, or else to the checkout here.
 */
import type { GiftCardRecord } from '../client/records/gift-card'
import { BaseWidgetController } from '../common/base-widget-controller'
import { closeOnEscape } from '../common/close-on-escape'
import { hideUntilShopperIsKnown } from '../common/hide-until-shopper-is-known'
import { PageLayout } from '../common/page-layout'
import { customerStore } from '../models/customer-store'
import { isPageCovered } from '../pieces/layer'
import { loadWithSpinner } from '../shopper/load-with-spinner'
import { inBackground } from '../tools/in-background'
import { Router } from '../view/router'
import { GiftCards } from './gift-cards'

/** The gift cards' page on a merchant's site. */
export class GiftCardsWidgetController extends BaseWidgetController<'GiftCards'> {
  /** Whether the merchant's page has its own checkout for gift cards. */
  private canUseExternalCheckout = false

  override readonly router = new Router<{ widget: { merchant_id: string } }>({
    widget: {
      url: '/widget/:merchant_id',
      view: ({ merchant_id }) => this.renderPage(merchant_id),
    },
  })

  override start() {
    super.start()
    closeOnEscape(() => this.getWidgetParam('show_header') && this.close())
    // The checkout shows the shopper's card.
    hideUntilShopperIsKnown(() => isPageCovered() && Boolean(customerStore().getCustomer()))
    customerStore()
    this.registerCall('canUseExternalCheckout', async isAllowed => {
      this.canUseExternalCheckout = isAllowed
    })
    // Comes after registerCall, so that the merchant's page finds the call in place once it hears
    // that the widget is ready.
    this.notifyReady()
  }

  private async buy(merchantId: string, giftCard: GiftCardRecord) {
    // The flag is read at each purchase, so an announcement also counts for cards that are already
    // on the screen.
    if (this.canUseExternalCheckout) return this.makeCall('goToCheckout', { merchantId, giftCard })
    // The code for the purchase is imported at the first need. If the import yields nothing, the
    // purchase ends here quietly.
    const purchase = await loadWithSpinner(() => import('./buy-gift-card'))
    await purchase?.openGiftCardPurchaseCheckout(merchantId, giftCard)
  }

  close() {
    inBackground(this.makeCall('closeUs'))
  }

  /**
   * The key makes a new GiftCards for another merchant. Without it, the old GiftCode would stay
   * and redeem codes at the previous merchant.
   */
  private renderPage(merchantId: string) {
    return (
      <PageLayout controller={this} merchantId={merchantId}>
        <GiftCards
          key={merchantId}
          merchantId={merchantId}
          onBuy={card => inBackground(this.buy(merchantId, card))}
          onCreditChange={() => inBackground(customerStore().reloadMerchantData(merchantId))}
        />
      </PageLayout>
    )
  }
}
