import { messages } from '../../common/message-service'
import { placement } from '../../models/placement'
import { listenToTabs } from '../../tools/listen-to-tabs'
import { ownStorage, tabStorage } from '../../tools/own-storage'
import type { CheckoutShell, ConfirmedOrder } from './checkout-shell'
import { type OrderedLine, removeOrdered } from './remove-ordered'

/** The last order of all tabs, and the last one that has left this tab's cart. */
const ORDERED = 'pellmora-ordered'

interface Ordered {
  orderId: string
  customerId?: string
  lines: OrderedLine[]
}

/**
 * The same cart may stand in another tab. What was ordered here leaves that one, too: nobody finds it
 * there later and orders it a second time.
 */
export class OrderTabs {
  private readonly post = listenToTabs<Ordered>(ORDERED, order => void this.take(order))
  /** Two tabs may both learn of an order whose answer was lost. */
  private readonly known = new Set<string>()

  constructor(private readonly shell: Pick<CheckoutShell, 'sdkCart' | 'storedCart' | 'customers'>) {
    if (!tabStorage.fetch(ORDERED)) tabStorage.store(ORDERED, this.last.orderId ?? 'none')
  }

  /** Nobody has told a page whose frame was just being moved. It begins with the cart of before. */
  takeMissedOrder() {
    const { last } = this
    if (last.orderId && last.orderId !== tabStorage.fetch(ORDERED)) void this.take(last as Ordered)
  }

  private get last() {
    return ownStorage.fetchRecord<Ordered>(ORDERED)
  }

  sendOrder({ answer, lines, customer }: ConfirmedOrder) {
    const ordered = {
      orderId: answer.order.id,
      customerId: customer.id,
      lines: lines.map(({ option: { option_id, merchant_id }, quantity }) => ({
        option: { option_id, merchant_id },
        quantity,
      })),
    }
    ownStorage.store(ORDERED, JSON.stringify(ordered))
    this.know(ordered)
    this.post(ordered)
  }

  private know({ orderId }: Ordered) {
    this.known.add(orderId)
    tabStorage.store(ORDERED, orderId)
  }

  private async take(ordered: Ordered) {
    const { orderId, customerId, lines } = ordered
    const { customers } = this.shell
    // A page that has just started may be the next shopper's.
    await customers.waitUntilKnown()
    await this.shell.storedCart
    const { sdkCart } = this.shell
    if (this.known.has(orderId) || customers.getCustomer()?.id !== customerId) return
    this.know(ordered)
    placement().markOrdersSeen()
    const wasEmpty = sdkCart.isCartEmpty()
    removeOrdered(sdkCart, lines, false)
    if (wasEmpty) return
    // She may be looking at what has just gone from here.
    messages().success('We’ve received your order.')
  }
}
