import type { ActionParams } from '../bridge/action-table'
import { showMessage } from '../common/show-message'
import { cartStore } from '../models/cart-store'
import { format } from '../tools/format'

/** Adds a coupon to the cart, and tells the shopper in this window: the cart may be in another one. */
export function addCoupon({ coupon_name }: ActionParams['useCoupon']) {
  cartStore().useCoupon(coupon_name)
  const message = format('The coupon {0} was added to this order', coupon_name)
  showMessage({ type: 'success', message })
}
