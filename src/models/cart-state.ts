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

/** The amounts of the bill: the chosen tip, and the others as the backend computed them last. */
export interface CartFigures {
  tip: number
  tax?: number
  discount?: number
  discountedSubtotal?: number
  /** The part of the shopper's store credit that pays for this order. */
  storeCredit?: number
  deliveryFee?: TotalsRecord['delivery_fee']
  shippingOptions?: ShippingOption[]
  shippingOption?: ShippingOption
}

export interface ChosenTip {
  choice?: TipChoice
  /** The amount in dollars that the shopper typed last. */
  custom?: number
}

/** Everything that a cart forgets when it is cleared. */
export class CartState {
  /** By option id, in the order in which the options were added. */
  products = new Map<string, CartItem>()
  order: CartFigures = {
    tax: undefined,
    tip: 0,
    storeCredit: 0,
    discount: 0,
    discountedSubtotal: 0,
  }
  promo_code = ''
  /** Undefined until the checkout asks for a tip. */
  chosen_tip: ChosenTip | undefined = undefined
  /** The store's optional extras that the shopper has ticked. */
  ticked_options: OrderOption[] = []
  /**
   * The only store whose products the cart accepts: the first product's store, unless it was set
   * before. It stays when the last product is removed.
   */
  merchantId = ''

  order_note = ''
  /** Whether the note goes with the order. */
  attach_note = false
  /** The address whose note was copied to `order_note`, with that note as it was then. */
  noted_address: Pick<AddressRecord, 'id' | 'order_note'> | undefined = undefined
  add_delivery_fee = true
  is_a_gift = false
  gift_note = ''
  gift_phone_number = ''
  gift_name = ''
  /** The recipient of the gift cards in the cart. */
  giftCardData = { to: '', email: '', notes: '' }

  pickupDay: OrderWindow['start'] | undefined = undefined
  pickupWindow: Partial<OrderWindow> = {}
  /** The start may be "Now". */
  deliveryWindow: Partial<OrderWindow> = {}
  /** The pick-up and delivery times that the store offers, for the checkout's schedule picker. */
  pickup_days: OfferedWindow[] | undefined = undefined
  delivery_times: OfferedWindow[] | undefined = undefined
}
