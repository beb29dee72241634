import { messages } from '../../common/message-service'
import { placement } from '../../models/placement'
import { listenToTabs } from '../../tools/listen-to-tabs'
import { ownStorage, tabStorage } from '../../tools/own-storage'
import type { CheckoutShell, ConfirmedOrder } from './checkout-shell'
import { type OrderedLine, removeOrdered } from './remove-ordered'

/**
 * Storage key. For the whole browser: the last order of any tab. For each tab: the id of the last order
 * whose bottles are no longer in its cart.
 */
const ORDERED = 'pellmora-ordered'

interface OrderMessage {
  orderId: string
  customerId?: string
  lines: OrderedLine[]
}

/**
 * Tells other tabs with the same cart of an order, so that the ordered bottles leave their carts, too.
 * Otherwise the shopper might find them there later and order them a second time.
 */
export class OrderBroadcast {
  private readonly post = listenToTabs<OrderMessage>(ORDERED, order => void this.receive(order))
  /** If an answer was lost, several tabs may find the order, and each sends it. */
  private readonly handledIds = new Set<string>()

  constructor(private readonly shell: Pick<CheckoutShell, 'sdkCart' | 'cartLoaded' | 'customers'>) {
    if (!tabStorage.fetch(ORDERED)) tabStorage.store(ORDERED, this.last.orderId ?? 'none')
  }

  /** For a page that was reloading when another tab ordered: its cart still has the ordered bottles. */
  takeMissedOrder() {
    const { last } = this
    if (last.orderId && last.orderId !== tabStorage.fetch(ORDERED))
      void this.receive(last as OrderMessage)
  }

  private get last() {
    return ownStorage.fetchRecord<OrderMessage>(ORDERED)
  }

  announce({ answer, lines, customer }: ConfirmedOrder) {
    const ordered = {
      orderId: answer.order.id,
      customerId: customer.id,
      lines: lines.map(({ option: { option_id, merchant_id }, quantity }) => ({
        option: { option_id, merchant_id },
        quantity,
      })),
    }
    ownStorage.store(ORDERED, JSON.stringify(ordered))
    this.markHandled(ordered)
    this.post(ordered)
  }

  private markHandled({ orderId }: OrderMessage) {
    this.handledIds.add(orderId)
    tabStorage.store(ORDERED, orderId)
  }

  private async receive(ordered: OrderMessage) {
    const { orderId, customerId, lines } = ordered
    const { customers } = this.shell
    // Somebody else may be signed in on a page that has just started.
    await customers.waitUntilKnown()
    await this.shell.cartLoaded
    const { sdkCart } = this.shell
    if (this.handledIds.has(orderId) || customers.getCustomer()?.id !== customerId) return
    this.markHandled(ordered)
    placement().markOrdersSeen()
    const wasEmpty = sdkCart.isCartEmpty()
    removeOrdered(sdkCart, lines, false)
    if (wasEmpty) return
    // The shopper may have seen the bottles disappear.
    messages().success('We’ve received your order.')
  }
}
