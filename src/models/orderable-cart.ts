import { type ApiResult, succeeded } from '../client/api-result'
import { orvix } from '../client/orvix'
import type { AddressRecord } from '../client/records/address'
import type {
  FinalCustomer,
  OrderExtra,
  OrderRecord,
  PlacedOrderAnswer,
  TotalsRecord,
} from '../client/records/order'
import { LatestOnly } from '../tools/latest-only'
import { type CartFigures, CartState } from './cart-state'
import { orderBody } from './order-body'
import type { ConfirmationDetails } from './order-memory'
import { type OrderPlacement, orderPlacement } from './order-placement'
import { PricedCart } from './priced-cart'

const REQUIRED_ADDRESS_FIELDS = ['street_address', 'city', 'state', 'zipcode'] as const

type OrderArguments = [
  customer: FinalCustomer,
  /** The address of the page on which the shopper orders, like "https://store.example/wine". */
  orderOrigin?: string,
  useStoreCredit?: boolean,
  shippingOption?: string,
  orderOptions?: OrderExtra[],
  /** For the order's confirmation, if the page is reloaded before the store answers. */
  confirmationDetails?: ConfirmationDetails,
]

/** A cart that can be priced by the backend and ordered. */
export class OrderableCart extends PricedCart {
  private readonly latestTotalsRequest = new LatestOnly()

  /** Empties the cart, and ignores totals that are still loading. */
  protected reset(): void {
    Object.assign(this, new CartState())
    this.latestTotalsRequest.ignorePending()
  }

  /** Returns the tip that applies, which is 0 for a shipped order. */
  setTip(tipAmount?: number | string | null): number {
    this.order.tip = this.isShipping() ? 0 : Number(tipAmount) || 0
    return this.order.tip
  }

  setOrderNote(note: string, attach: boolean): void {
    this.order_note = note
    this.attach_note = attach
  }

  /** Creates the order that the backend gets. */
  generateCartStructure(): OrderRecord {
    return orderBody(this)
  }

  /** Asks the backend for the totals, and stores them in the cart unless a newer request was made. */
  async getTotals(
    customer: { address?: AddressRecord },
    useStoreCredit?: boolean,
    origin?: string,
    shippingOption?: string,
    orderOptions?: OrderExtra[],
  ): Promise<ApiResult<TotalsRecord>> {
    const isLatest = this.latestTotalsRequest.start()
    const order = this.buildOrderRecord(useStoreCredit, shippingOption, orderOptions)
    const answer = await orvix().getTotal(customer, order, origin)
    if (succeeded(answer) && isLatest()) this.storeTotals(answer.data ?? {})
    return answer
  }

  /**
   * Places the order. For a pick-up, this removes the address from the given customer. The caller takes the
   * ordered products out of the cart.
   */
  generateOrder(...args: OrderArguments): Promise<ApiResult<PlacedOrderAnswer>> {
    return orderPlacement().place(...this.prepareOrder(args))
  }

  /** Sends another order after a tap on "Order again", although the store hasn't answered the last one. */
  orderAgain(...args: OrderArguments): Promise<ApiResult<PlacedOrderAnswer>> {
    return orderPlacement().orderAgain(...this.prepareOrder(args))
  }

  /** Checks the address, or removes it for a pick-up, and makes the arguments that place the order. */
  private prepareOrder([
    customer,
    orderOrigin,
    useStoreCredit,
    shippingOption,
    orderOptions,
    confirmationDetails,
  ]: OrderArguments): Parameters<OrderPlacement['place']> {
    if (this.isPickup()) delete customer.address
    else if (!REQUIRED_ADDRESS_FIELDS.every(field => customer.address?.[field])) {
      throw new Error('All address fields must be provided if not pick_up')
    }
    const order = this.buildOrderRecord(useStoreCredit, shippingOption, orderOptions)
    return [customer.id, customer, order, orderOrigin, confirmationDetails]
  }

  private buildOrderRecord(
    useStoreCredit?: boolean,
    shippingOption?: string,
    orderOptions?: OrderExtra[],
  ): OrderRecord {
    return {
      ...this.generateCartStructure(),
      ...(useStoreCredit && { store_credit: true }),
      ...(shippingOption && { shipping_option: shippingOption }),
      ...(orderOptions && { order_options: orderOptions }),
    }
  }

  private storeTotals(totals: TotalsRecord): void {
    Object.assign(this.order, {
      tax: totals.tax,
      discount: totals.discount,
      discountedSubtotal: totals.discounted_subtotal_amount,
      storeCredit: totals.store_credit_used,
      deliveryFee: totals.delivery_fee,
      shippingOptions: totals.shipping_options,
      shippingOption: totals.shipping_option,
    } satisfies Partial<CartFigures>)
  }
}
