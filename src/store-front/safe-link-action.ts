import { ACTIONS, type ActionParams, findAction } from '../bridge/action-table'
import type { ActionRequest } from '../bridge/widget-calls'

/**
 * A coupon's name in a link. Anybody can write such a link, and the shopper sees the name, so it must be a
 * single word: no message and no address of another site.
 */
const COUPON_NAME_PATTERN = /^[\p{L}\d_%+-]{1,30}$/u

/**
 * Returns the harmless part of an action from a link to the merchant's page, like opening a product. Anybody can
 * write such a link, so all other actions return undefined.
 */
export function safeLinkAction({ action, params }: ActionRequest): ActionRequest | undefined {
  const { name, performer } = findAction(action, ACTIONS) ?? {}
  // Links in a store's notifications contain coupons, so coupons are allowed.
  const isCoupon = name === 'useCoupon' && COUPON_NAME_PATTERN.test(Object(params).coupon_name)
  if (performer !== 'shop' && !isCoupon) return undefined
  // The page shows `section_text` like a text by the store, so a link by somebody else must not set it.
  const { section_text: _, ...safeParams } = Object(params) as Partial<ActionParams['openProducts']>
  return { action, params: safeParams }
}
