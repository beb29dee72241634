import type { AddressRecord } from '../client/records/address'
import type { TipChoice } from '../client/records/merchant'
import type {
  OfferedWindow,
  OrderOption,
  OrderWindow,
  ShippingOption,
  TotalsRecord,
} from '../client/records/order'
import type { CartItem } from './cart-item'

/** The tip, and what the backend said last about the rest of the bill. */
export interface CartFigures {
  tip: number
  tax?: number
  discount?: number
  discountedSubtotal?: number
  /** Used for this order. */
  storeCredit?: number
  deliveryFee?: TotalsRecord['delivery_fee']
  shippingOptions?: ShippingOption[]
  shippingOption?: ShippingOption
}

export interface ChosenTip {
  choice?: TipChoice
  /** The last amount of her own, in dollars. */
  custom?: number
}

/** Everything that a cart forgets when it is cleared. */
export class CartState {
  /** By option id, in the order in which the options came in. */
  products = new Map<string, CartItem>()
  order: CartFigures = {
    tax: undefined,
    tip: 0,
    storeCredit: 0,
    discount: 0,
    discountedSubtotal: 0,
  }
  promo_code = ''
  /** What she gives on top; nothing until she was asked. */
  chosen_tip: ChosenTip | undefined = undefined
  /** What she has ticked of the store's extras. */
  ticked_options: OrderOption[] = []
  /**
   * The one store whose products the cart takes. The first line decides it, unless the cart's owner
   * did; it stays when the last line goes.
   */
  merchantId = ''

  order_note = ''
  /** The note goes with the order. */
  attach_note = false
  /** From which address the note was taken, before the shopper changed it. */
  noted_address: Pick<AddressRecord, 'id' | 'order_note'> | undefined = undefined
  add_delivery_fee = true
  is_a_gift = false
  gift_note = ''
  gift_phone_number = ''
  gift_name = ''
  /** Who gets the gift cards in the cart. */
  giftCardData = { to: '', email: '', notes: '' }

  pickupDay: OrderWindow['start'] | undefined = undefined
  pickupWindow: Partial<OrderWindow> = {}
  /** The start may be "Now". */
  deliveryWindow: Partial<OrderWindow> = {}
  /** What the store offers; kept here by the checkout for its schedule picker. */
  pickup_days: OfferedWindow[] | undefined = undefined
  delivery_times: OfferedWindow[] | undefined = undefined
}
