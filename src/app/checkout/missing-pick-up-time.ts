import type { OrderForm } from './order-form'
import { chosenTime } from './order-times'

/** Why the order can't be picked up, and what the shopper can do about it. */
export interface MissingPickUpTime {
  text: string
  /** The store's times didn't load. Trying again may help. */
  hasFailedToLoad: boolean
}

/**
 * Without a time, the backend takes a pick-up for as soon as possible, even if the store is closed for days.
 * Returns undefined if the order has a time, or needs none.
 */
export function missingPickUpTime(form: OrderForm): MissingPickUpTime | undefined {
  const { cart, merchant, orderTimes, offerTypeOptions } = form
  // Gift cards are sent by e-mail.
  if (!merchant || !cart.isPickup() || cart.onlyGiftCards()) return undefined
  // Without the store's times, nobody knows whether the store is open now.
  if (orderTimes.problem && (!chosenTime(cart).start || cart.isForNow()))
    return {
      text: 'The store’s pick-up times didn’t load, so your order can’t be placed yet.',
      hasFailedToLoad: true,
    }
  if (!cart.pickup_days || chosenTime(cart).start) return undefined
  const ways = [
    merchant.allow_future_orders && 'a later date',
    // The order type of a cart with gift cards can't be changed.
    offerTypeOptions.length > 1 && !cart.hasGiftCards() && 'another order type',
  ].filter(Boolean)
  const advice = ways.length ? `Please choose ${ways.join(' or ')}.` : 'Please try again later.'
  return {
    text: `The store offers no pick-up time right now. ${advice}`,
    hasFailedToLoad: false,
  }
}
