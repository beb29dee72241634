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
  private readonly channel = new BroadcastChannel('pellmora-ordered')
  /** Two tabs may both learn of an order whose answer was lost. */
  private readonly known = new Set<string>()

  constructor(private readonly shell: Pick<CheckoutShell, 'sdkCart' | 'customers'>) {
    this.channel.onmessage = ({ data }: MessageEvent<Ordered>) => this.take(data)
  }

  tell({ answer, lines }: ConfirmedOrder) {
    const { id } = answer.order
    this.known.add(id)
    const ordered: Ordered = {
      orderId: id,
      customerId: this.shell.customers.getCustomer()?.id,
      lines: lines.map(({ option: { option_id }, quantity }) => ({
        option: { option_id },
        quantity,
      })),
    }
    this.channel.postMessage(ordered)
  }

  private take({ orderId, customerId, lines }: Ordered) {
    const { sdkCart, customers } = this.shell
    if (this.known.has(orderId) || customers.getCustomer()?.id !== customerId) return
    this.known.add(orderId)
    const inCart = new Set(sdkCart.getProductsList().map(({ option }) => option.option_id))
    if (lines.some(({ option }) => inCart.has(option.option_id))) takeOrdered(sdkCart, lines)
  }
}
