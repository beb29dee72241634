import { type ApiResult, succeeded } from '../client/api-result'
import { orvix } from '../client/orvix'
import type { AddressRecord } from '../client/records/address'
import type {
  FinalCustomer,
  OrderOption,
  OrderRecord,
  PlacedOrderAnswer,
  TotalsRecord,
} from '../client/records/order'
import { latestOnly } from '../tools/latest-only'
import { type CartFigures, CartState } from './cart-state'
import { CartSummary } from './cart-summary'
import { orderBody } from './order-body'
import type { ConfirmationDetails } from './order-memory'
import { type Placement, placement } from './placement'

const NEEDED_OF_ADDRESS = ['street_address', 'city', 'state', 'zipcode'] as const

type OrderWishes = [
  customer: FinalCustomer,
  orderOrigin?: string,
  useStoreCredit?: boolean,
  shippingOption?: string,
  orderOptions?: OrderOption[],
  /** For a page that has to tell of this order when this one can't. */
  kept?: ConfirmationDetails,
]

/** A cart that can be priced by the backend and ordered. */
export class OrderableCart extends CartSummary {
  private readonly totals = latestOnly()

  /** Forgets the lines and all that was said about them, also what the backend is still to say. */
  protected reset(): void {
    Object.assign(this, new CartState())
    this.totals() // What is still on its way is no longer the latest.
  }

  /** Gives the tip that counts. */
  setTip(tipAmount?: number | string | null): number {
    this.order.tip = this.isShipping() ? 0 : Number(tipAmount) || 0
    return this.order.tip
  }

  setOrderNote(note: string, attach: boolean): void {
    this.order_note = note
    this.attach_note = attach
  }

  generateCartStructure(): OrderRecord {
    return orderBody(this)
  }

  /** Asks for the bill, and keeps its figures unless it has been asked for again meanwhile. */
  async getTotals(
    customer: { address?: AddressRecord },
    useStoreCredit?: boolean,
    origin?: string,
    shippingOption?: string,
    orderOptions?: OrderOption[],
  ): Promise<ApiResult<TotalsRecord>> {
    const isLatest = this.totals()
    const order = this.orderWith(useStoreCredit, shippingOption, orderOptions)
    const answer = await orvix().getTotal(customer, order, origin)
    if (succeeded(answer) && isLatest()) this.keepFigures(answer.data ?? {})
    return answer
  }

  /**
   * Places the order; for pick-up the address is taken off the customer. The cart stays as it is:
   * whoever shows the confirmation clears it.
   */
  generateOrder(...wishes: OrderWishes): Promise<ApiResult<PlacedOrderAnswer>> {
    return placement().place(...this.placed(wishes))
  }

  /** The same for an "order again" of the shopper, while nobody knows what became of the last. */
  orderAgain(...wishes: OrderWishes): Promise<ApiResult<PlacedOrderAnswer>> {
    return placement().placeAgain(...this.placed(wishes))
  }

  private placed([customer, origin, credit, shipping, options, kept]: OrderWishes): Parameters<
    Placement['place']
  > {
    if (this.isPickup()) delete customer.address
    else if (!NEEDED_OF_ADDRESS.every(field => customer.address?.[field])) {
      throw new Error('All address fields must be provided if not pick_up')
    }
    const order = this.orderWith(credit, shipping, options)
    return [customer.id, customer, order, origin, kept]
  }

  private orderWith(
    useStoreCredit?: boolean,
    shippingOption?: string,
    orderOptions?: OrderOption[],
  ): OrderRecord {
    return {
      ...this.generateCartStructure(),
      ...(useStoreCredit && { store_credit: true }),
      ...(shippingOption && { shipping_option: shippingOption }),
      ...(orderOptions && { order_options: orderOptions }),
    }
  }

  private keepFigures(totals: TotalsRecord): void {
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
