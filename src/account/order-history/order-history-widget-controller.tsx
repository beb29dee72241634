import { createRef } from 'preact'
import { actions } from '../../common/actions'
import { BaseWidgetController } from '../../common/base-widget-controller'
import { leaveByEscape } from '../../common/leave-by-escape'
import { showMessage } from '../../common/show-message'
import { WidgetFrame } from '../../common/widget-frame'
import { CartNews } from '../../store-front/cart-news'
import { hearRefusals } from '../../store-front/hear-refusals'
import { unheard } from '../../tools/unheard'
import { States } from '../../view/states'
import { OrderHistory } from './order-history'

/** The shopper's past orders on a merchant's page. */
export class OrderHistoryWidgetController extends BaseWidgetController<'OrderHistory'> {
  private readonly history = createRef<OrderHistory>()

  override readonly states = new States<{ widget: { merchant_id: string } }>({
    widget: {
      url: '/widget/:merchant_id',
      view: ({ merchant_id }) => (
        <WidgetFrame page={this} merchantId={merchant_id}>
          <OrderHistory
            key={merchant_id}
            ref={this.history}
            merchantId={merchant_id}
            onOpenViews={() => unheard(this.makeCall('openViews'))}
            onGoToLogin={() => unheard(this.makeCall('goToLogin'))}
          />
          <CartNews />
        </WidgetFrame>
      ),
    },
  })

  override start() {
    super.start()
    leaveByEscape(() => this.getWidgetParam('show_header') && this.close())
    this.registerCall('opened', async () => this.history.current?.look())
    // A panel may wait for the answer.
    this.registerCall('closed', async () => {})
    this.registerCall('performAction', ({ action, params }) =>
      actions().performReceived(action, params as object),
    )
    actions().registerAction('openProduct', product => this.makeCall('openProduct', product))
    actions().registerAction('showMessage', showMessage)
    hearRefusals()
    this.notifyReady()
  }

  close() {
    unheard(this.makeCall('closeUs'))
  }
}
