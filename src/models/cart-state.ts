import type { AddressRecord } from '../client/records/address'
import type { TipChoice } from '../client/records/merchant'
import type {
  OfferedTime,
  OrderExtra,
  ShippingOption,
  TimeWindow,
  TotalsRecord,
} from '../client/records/order'
import type { CartItem } from './cart-item'

/** The amounts of the bill in dollars. The backend computes all of them but the tip. */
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

/** What the shopper has entered for the tip. `CartState.order.tip` is the resulting amount in dollars. */
export interface ChosenTip {
  /** The chosen button: a percentage like 18, "cash", or "custom" for an amount of the shopper's own. */
  choice?: TipChoice
  /** The amount in dollars that the shopper typed last. */
  custom?: number
}

/**
 * The products of a cart and all that the shopper has chosen for the order. Clearing the cart resets all these
 * fields.
 */
export class CartState {
  /**
   * The lines of the cart, the oldest first. The key is the id of the option: the chosen size, vintage or
   * pack.
   */
  products = new Map<string, CartItem>()
  /** The amounts of the bill, not an order. */
  order: CartFigures = {
    tax: undefined,
    tip: 0,
    storeCredit: 0,
    discount: 0,
    discountedSubtotal: 0,
  }
  /** The name of a coupon. */
  promo_code = ''
  /** Undefined until the checkout asks for a tip. */
  chosen_tip: ChosenTip | undefined = undefined
  /** The store's optional extras that the shopper has ticked. */
  ticked_extras: OrderExtra[] = []
  /**
   * The only store whose products the cart accepts: the first product's store, unless it was set
   * before. It stays when the last product is removed.
   */
  merchantId = ''

  /** The shopper's note for the courier or the store. */
  order_note = ''
  /** Whether the backend also stores the note with the delivery address, for later orders. */
  attach_note = false
  /**
   * The address whose note was last copied into `order_note`, and that note. The same note isn't copied
   * twice, because the copy would replace what the shopper has written since.
   */
  copied_address_note: Pick<AddressRecord, 'id' | 'order_note'> | undefined = undefined
  /** Sent with each order. Our pages leave it true; a merchant's own code could change it. */
  add_delivery_fee = true
  is_a_gift = false
  /** The greeting that goes with the gift. */
  gift_note = ''
  /** The recipient's phone number. */
  gift_phone_number = ''
  /** The recipient's name. */
  gift_name = ''
  /** The recipient of the gift cards in the cart: `to` is a name, `notes` a greeting. */
  giftCardData = { to: '', email: '', notes: '' }

  /** The start of the chosen pick-up time, like "2024-03-01T17:00:00", not just a day. */
  pickupDay: TimeWindow['start'] | undefined = undefined
  /** The chosen pick-up time. */
  pickupWindow: Partial<TimeWindow> = {}
  /** The chosen delivery time. The start may be "Now". */
  deliveryWindow: Partial<TimeWindow> = {}
  /** The pick-up times that the store offers, not just days; undefined until they have loaded. */
  pickup_days: OfferedTime[] | undefined = undefined
  /** The delivery times that the store offers; undefined until they have loaded. */
  delivery_times: OfferedTime[] | undefined = undefined
}
