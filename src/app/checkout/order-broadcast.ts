import { messages } from '../../common/message-service'
import { orderPlacement } from '../../models/order-placement'
import { browserStorage, tabStorage } from '../../tools/browser-storage'
import { connectTabs } from '../../tools/connect-tabs'
import type { CheckoutFlow, ConfirmedOrder } from './checkout-flow'
import { type OrderedLine, removeOrdered } from './remove-ordered'

/**
 * This key is used in two storages. `browserStorage`, which all tabs share, has the last order of all tabs.
 * `tabStorage` has the id of the last order whose bottles are no longer in this tab's cart.
 */
const ORDER_KEY = 'pellmora-ordered'

/** What other tabs need to know of an order. */
interface OrderMessage {
  orderId: string
  customerId?: string
  lines: OrderedLine[]
}

/**
 * Tells the browser's other tabs of an order, so that the ordered bottles leave the carts of all tabs.
 * Otherwise the shopper might find the bottles there later, and order them a second time.
 */
export class OrderBroadcast {
  private readonly post = connectTabs<OrderMessage>(
    ORDER_KEY,
    order => void this.removeBottlesOf(order),
  )
  /**
   * The ids of the orders whose bottles this tab has taken out of its cart. If another message names the same
   * order, no more bottles may leave the cart.
   */
  private readonly handledOrderIds = new Set<string>()

  constructor(
    private readonly flow: Pick<CheckoutFlow, 'sdkCart' | 'pendingCartLoad' | 'customerService'>,
  ) {
    // The cart that a new tab loads no longer has the bottles of the last order. So the tab marks that order
    // as handled.
    if (!tabStorage.fetch(ORDER_KEY)) tabStorage.store(ORDER_KEY, this.lastOrder.orderId ?? 'none')
  }

  /**
   * Takes the bottles of the last order out of the cart, if another tab ordered them while this page was
   * loading.
   */
  removeBottlesOfLastOrder() {
    const { lastOrder } = this
    if (lastOrder.orderId && lastOrder.orderId !== tabStorage.fetch(ORDER_KEY))
      void this.removeBottlesOf(lastOrder as OrderMessage)
  }

  private get lastOrder() {
    return browserStorage.fetchRecord<OrderMessage>(ORDER_KEY)
  }

  announce({ backendAnswer, lines, customer }: ConfirmedOrder) {
    const ordered = {
      orderId: backendAnswer.order.id,
      customerId: customer.id,
      lines: lines.map(({ option: { option_id, merchant_id }, quantity }) => ({
        option: { option_id, merchant_id },
        quantity,
      })),
    }
    browserStorage.store(ORDER_KEY, JSON.stringify(ordered))
    this.markHandled(ordered)
    this.post(ordered)
  }

  private markHandled({ orderId }: OrderMessage) {
    this.handledOrderIds.add(orderId)
    tabStorage.store(ORDER_KEY, orderId)
  }

  private async removeBottlesOf(ordered: OrderMessage) {
    const { orderId, customerId, lines } = ordered
    const { customerService } = this.flow
    // Only the shopper who has ordered has these bottles in the cart. So this page first has to know who is
    // signed in.
    await customerService.waitForSignInStatus()
    await this.flow.pendingCartLoad
    const { sdkCart } = this.flow
    if (this.handledOrderIds.has(orderId) || customerService.getCustomer()?.id !== customerId)
      return
    this.markHandled(ordered)
    orderPlacement().allowNextOrder()
    const wasEmpty = sdkCart.isCartEmpty()
    removeOrdered(sdkCart, lines, false)
    if (wasEmpty) return
    // The shopper may have seen the bottles disappear from this cart, so the message says why.
    messages().success('We’ve received your order.')
  }
}
