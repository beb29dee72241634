import { orvix } from '../../client/orvix'
import type { OrderExtra } from '../../client/records/order'
import type { Cart } from '../../models/cart'
import { LatestOnly } from '../../tools/latest-only'

/**
 * The extras of an order: what a store adds, or lets the shopper add, like a bag, a bow or ice. The backend
 * calls extras "order options".
 */
export class Extras {
  /** The extras that the store offers for this order. */
  tOptions: OrderExtra[] = []
  /** The order for which the extras were requested last, as a text to compare. */
  private requestedOrderKey?: string
  private readonly latestRequest = new LatestOnly()

  constructor(private readonly onChange: () => void) {}

  reset() {
    this.tOptions = []
    this.requestedOrderKey = undefined
  }

  /**
   * Loads the extras that the store offers for this cart. Does nothing if the products and the offer type
   * (delivery, pick-up or shipping) are the same as at the last call.
   */
  async load(cart: Cart) {
    const order = cart.generateCartStructure()
    const orderKey = JSON.stringify([order.offer_type, order.products])
    if (orderKey === this.requestedOrderKey) return
    this.requestedOrderKey = orderKey
    const isLatest = this.latestRequest.start()
    const answer = await orvix()
      .getOrderOptions(cart.merchantId, order)
      .catch(() => undefined)
    if (!isLatest()) return
    const offered = answer?.data?.order_options
    if (offered) this.tOptions = offered
    // After a failure, the next call requests the extras again.
    else this.requestedOrderKey = undefined
    this.onChange()
  }
}
