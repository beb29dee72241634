import { messages } from '../../common/message-service'
import { orderPlacement } from '../../models/order-placement'
import { browserStorage, tabStorage } from '../../tools/browser-storage'
import { connectTabs } from '../../tools/connect-tabs'
import type { CheckoutFlow, ConfirmedOrder } from './checkout-flow'
import { type OrderedLine, removeOrdered } from './remove-ordered'

/**
 * Names the channel between tabs, and an entry in two storages. In the browser's storage, the entry is the
 * last order of any tab. In each tab's own storage, the entry is the id of the last order whose bottles this
 * tab has taken out of its cart.
 */
const ORDER_KEY = 'pellmora-ordered'

/** What other tabs need to know of an order. */
interface OrderMessage {
  orderId: string
  customerId?: string
  lines: OrderedLine[]
}

/**
 * Tells the browser's other tabs of an order, so that the ordered bottles leave their carts, too. Otherwise
 * the shopper might find the bottles there later, and order them a second time.
 */
export class OrderBroadcast {
  private readonly post = connectTabs<OrderMessage>(ORDER_KEY, order => void this.receive(order))
  /**
   * The orders whose bottles this tab has taken out of its cart. If the answer to an order was lost, several
   * tabs may find that order and announce it, so this tab may hear of it more than once.
   */
  private readonly handledIds = new Set<string>()

  constructor(
    private readonly flow: Pick<CheckoutFlow, 'sdkCart' | 'pendingCartLoad' | 'customerService'>,
  ) {
    // For a new tab, the last order counts as handled: the cart that this tab loads has none of those
    // bottles. If there was no order yet, 'none' is stored, so that the next order is seen as a new one.
    if (!tabStorage.fetch(ORDER_KEY)) tabStorage.store(ORDER_KEY, this.lastOrder.orderId ?? 'none')
  }

  /**
   * Takes the bottles of the last order out of the cart, if another tab ordered them while this page was
   * loading.
   */
  removeBottlesOfLastOrder() {
    const { lastOrder } = this
    if (lastOrder.orderId && lastOrder.orderId !== tabStorage.fetch(ORDER_KEY))
      void this.receive(lastOrder as OrderMessage)
  }

  private get lastOrder() {
    return browserStorage.fetchRecord<OrderMessage>(ORDER_KEY)
  }

  /** Tells the other tabs of an order that this tab has placed or found. */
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
    this.handledIds.add(orderId)
    tabStorage.store(ORDER_KEY, orderId)
  }

  private async receive(ordered: OrderMessage) {
    const { orderId, customerId, lines } = ordered
    const { customerService } = this.flow
    // Only the shopper who has ordered has these bottles in the cart. A page that has just started first has
    // to find out who is signed in.
    await customerService.waitForSignInStatus()
    await this.flow.pendingCartLoad
    const { sdkCart } = this.flow
    if (this.handledIds.has(orderId) || customerService.getCustomer()?.id !== customerId) return
    this.markHandled(ordered)
    orderPlacement().markCartUpToDate()
    const wasEmpty = sdkCart.isCartEmpty()
    removeOrdered(sdkCart, lines, false)
    if (wasEmpty) return
    // The shopper may have seen the bottles disappear from this cart, so the message says why.
    messages().success('We’ve received your order.')
  }
}
