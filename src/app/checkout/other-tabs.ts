import { placement } from '../../models/placement'
import { betweenTabs } from '../../tools/between-tabs'
import type { CheckoutShell, ConfirmedOrder } from './checkout-shell'
import { type OrderedLine, takeOrdered } from './take-ordered'

interface Ordered {
  orderId: string
  customerId?: string
  lines: OrderedLine[]
}

/**
 * The same cart may stand in another tab. What was ordered here leaves that one, too: nobody finds it
 * there later and orders it a second time.
 */
export class OtherTabs {
  private readonly post = betweenTabs<Ordered>('pellmora-ordered', order => void this.take(order))
  /** Two tabs may both learn of an order whose answer was lost. */
  private readonly known = new Set<string>()

  constructor(
    private readonly shell: Pick<CheckoutShell, 'sdkCart' | 'storedCart' | 'customers'>,
  ) {}

  tell({ answer, lines, customer }: ConfirmedOrder) {
    const { id } = answer.order
    this.known.add(id)
    this.post({
      orderId: id,
      customerId: customer.id,
      lines: lines.map(({ option: { option_id, merchant_id }, quantity }) => ({
        option: { option_id, merchant_id },
        quantity,
      })),
    })
  }

  private async take({ orderId, customerId, lines }: Ordered) {
    await this.shell.storedCart
    const { sdkCart, customers } = this.shell
    // A page that has just started may not know yet who is here. Its cart is the same.
    const { id = customerId } = customers.getCustomer() ?? {}
    if (this.known.has(orderId) || id !== customerId) return
    this.known.add(orderId)
    takeOrdered(sdkCart, lines, false)
    placement().catchUp()
  }
}
