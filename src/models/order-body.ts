import type { OrderLine, OrderRecord } from '../client/records/order'
import type { PricedCart } from './priced-cart'

/** Creates the order that the backend gets, to place it or to compute its total and possible delivery times. */
export function orderBody(cart: PricedCart): OrderRecord {
  return {
    offer_type: cart.offer_type,
    tip: cart.getTip(),
    coupon: cart.promo_code,
    add_delivery_fee: cart.add_delivery_fee,
    products: linesOf(cart),
    is_a_gift: cart.is_a_gift,
    ...timeWindowOf(cart),
    ...(cart.is_a_gift && {
      gift_note: cart.gift_note,
      gift_phone_number: cart.gift_phone_number,
      gift_name: cart.gift_name,
    }),
    ...(cart.order_note && { order_note: cart.order_note, attach_note: cart.attach_note }),
    ...(cart.hasGiftCards() && { gift_card_data: { ...cart.giftCardData } }),
  }
}

function linesOf(cart: PricedCart): OrderLine[] {
  return cart.getProductsList().map(({ id, option, merchant_id, price, quantity }) => ({
    product: {
      product_id: id,
      option_id: option.option_id,
      merchant_id,
      price,
      quantity,
      product_modifiers: cart.getSelectedProductModifiers(option),
    },
  }))
}

/** The chosen time of the pick-up or delivery. An order without a time is for as soon as possible. */
function timeWindowOf(cart: PricedCart): Partial<OrderRecord> {
  if (cart.isForNow()) return {}
  if (cart.isDelivery()) {
    const { start, end } = cart.deliveryWindow
    return start && end ? { delivery_window: { start, end } } : {}
  }
  const { start, end } = cart.pickupWindow
  return cart.isPickup() && start ? { pickup_window: { start, end }, pickup_day: start } : {}
}
