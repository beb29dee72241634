/*
 * Connects the order history to the page around its frame. The router draws the history for the
 * merchant in the address, and requests to shop, sign in, open a product or close the frame leave
 * through `makeCall`. `start` sets up the handlers and reports readiness last.
 */
import { actionsService } from '../../common/actions-service'
import { BaseWidgetController } from '../../common/base-widget-controller'
import { closeOnEscape } from '../../common/close-on-escape'
import { hideUntilShopperIsKnown } from '../../common/hide-until-shopper-is-known'
import { PageLayout } from '../../common/page-layout'
import { showMessage } from '../../common/show-message'
import { customerStore } from '../../models/customer-store'
import { CartAnnouncer } from '../../store-front/cart-announcer'
import { showCartErrors } from '../../store-front/show-cart-errors'
import { inBackground } from '../../tools/in-background'
import { Router } from '../../view/router'
import { OrderHistory } from './order-history'

/** The page with the shopper's past orders, for a frame on a merchant's site. */
export class OrderHistoryWidgetController extends BaseWidgetController<'OrderHistory'> {
  override readonly router = new Router<{ widget: { merchant_id: string } }>({
    widget: {
      url: '/widget/:merchant_id',
      // The merchant's id is also the key, so another merchant gets a new `OrderHistory` instead
      // of one with the previous merchant's state.
      view: ({ merchant_id }) => (
        <PageLayout controller={this} merchantId={merchant_id}>
          <OrderHistory
            key={merchant_id}
            merchantId={merchant_id}
            onGoShopping={() => inBackground(this.makeCall('openViews'))}
            onGoToLogin={() => inBackground(this.makeCall('goToLogin'))}
          />
          <CartAnnouncer />
        </PageLayout>
      ),
    },
  })

  override start() {
    super.start()
    // The parameter is read at each press of Escape, and without a header the key doesn't close
    // the frame.
    closeOnEscape(() => this.getWidgetParam('show_header') && this.close())
    // A product opens outside this frame, while messages are shown by the frame itself.
    actionsService().registerActions({
      openProduct: product => this.makeCall('openProduct', product),
      showMessage,
    })
    showCartErrors()
    hideUntilShopperIsKnown(() => Boolean(customerStore().getCustomer()))
    this.notifyReady()
  }

  close() {
    inBackground(this.makeCall('closeUs'))
  }
}
