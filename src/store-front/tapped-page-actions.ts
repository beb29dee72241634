import type { ActionsOf } from '../bridge/action-table'
import { showMessage } from '../common/show-message'
import { openURL } from '../tools/open-url'
import { addCoupon } from './add-coupon'

/** What the store front and containers do in their own window, wherever the shopper taps. */
export const tappedPageActions: ActionsOf<'tappedPage'> = {
  openURL: ({ url, name }) => openURL(url, name),
  useCoupon: addCoupon,
  showMessage,
}
