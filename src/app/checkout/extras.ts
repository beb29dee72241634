import { orvix } from '../../client/orvix'
import type { OrderOption } from '../../client/records/order'
import type { Cart } from '../../models/cart'
import { latestOnly } from '../../tools/latest-only'

/** What a store adds to an order, or lets its shopper add: a bag, a bow, ice. */
export class Extras {
  tOptions: OrderOption[] = []
  private askedFor?: string
  private readonly requests = latestOnly()

  constructor(private readonly onChange: () => void) {}

  reset() {
    this.tOptions = []
    this.askedFor = undefined
  }

  /** Asks once for the same order. */
  async load(cart: Cart) {
    const order = cart.generateCartStructure()
    const subject = JSON.stringify([order.offer_type, order.products])
    if (subject === this.askedFor) return
    this.askedFor = subject
    const isLatest = this.requests()
    const answer = await orvix()
      .getOrderOptions(cart.merchantId, order)
      .catch(() => undefined)
    if (!isLatest()) return
    const offered = answer?.data?.order_options
    if (offered) this.tOptions = offered
    // The next change of the order asks again.
    else this.askedFor = undefined
    this.onChange()
  }
}
