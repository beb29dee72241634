import { format } from 'date-fns'
import type { OfferType } from '../../client/records/search'
import type { PaymentWay } from '../../shopper/checkout/payment-warning'
import { isSameWindow } from '../../shopper/checkout/schedule'
import { StoreHours } from '../../stores/store-hours'
import { readLocalTime } from '../../tools/local-time'
import type { Checkout } from './checkout'
import type { CheckoutWarning } from './checkout-shell'
import { chosenTime, offeredTimes } from './order-time'

/**
 * The store can't deliver when the order is wanted. Nothing, when it says so of a time that it offers:
 * then there is no other one to choose.
 */
export function scheduleWarning(checkout: Checkout): CheckoutWarning | undefined {
  const { cart, merchant = { id: '' } } = checkout
  const times = offeredTimes(cart) ?? []
  if (!cart.isDelivery() || times[0] === 'Now') return undefined
  if (times.some(time => time !== 'Now' && isSameWindow(time, chosenTime(cart)))) return undefined

  const hours = new StoreHours(merchant)
  const [next] = times
  const ways: (PaymentWay | false | undefined)[] = [
    next !== undefined && {
      text: deliverOn(next),
      icon: 'fa-clock-o',
      action: () => checkout.chooseTime(next),
    },
    {
      text: 'Schedule a time',
      icon: 'pm-icon-round-clock',
      action: () => checkout.openScheduler(),
    },
    hours.isOpenNow('pick_up') && toPickUp(checkout),
  ]
  return {
    title: 'Schedule Delivery',
    subtitle: 'What would you like to do?',
    message: [hoursText(hours, 'pick_up', 'Store'), hoursText(hours, 'delivery', 'Delivery')].join(
      '',
    ),
    viewId: 'Payment_Deliver_Change_Warning',
    ways: ways.filter(way => Boolean(way)) as PaymentWay[],
  }
}

function deliverOn(window: { start: string; end: string }): string {
  const [start, end] = [window.start, window.end].map(readLocalTime) as [Date, Date]
  return `Deliver on: ${format(start, 'MMM dd')}<br>${format(start, 'hh:mma')} - ${format(end, 'hh:mma')}`
}

function hoursText(hours: StoreHours, type: OfferType, name: string): string {
  const { opening, closing, closed } = hours.on(new Date(), type)
  if (closed) return `<p>Our ${name} is Closed</p>`
  const [from, to] = [opening, closing].map(time => format(time, 'h:mm a'))
  return `<p>Our ${name} Hours are:<br> ${from} - ${to}</p>`
}

/** The way to the shopper costs something, or the order is too small to be brought to her. */
export function deliveryWarning(checkout: Checkout): CheckoutWarning | undefined {
  const { cart, paysDelivery } = checkout
  const fee = cart.isDelivery() ? cart.order.deliveryFee : undefined
  if (!fee || fee.force_delivery_fee) return undefined
  const amount = fee.prevent_sale ? 0 : (fee.amount ?? 0)
  if (!fee.prevent_sale && (amount <= 0 || paysDelivery)) return undefined
  return minimumWarning(checkout, fee.reason ?? '', [
    amount > 0 && {
      text: `Pay $${amount} delivery fee`,
      icon: 'fa-usd',
      action: () => {
        checkout.paysDelivery = true
      },
    },
    toPickUp(checkout),
  ])
}

/** The order is too small for its promo code. */
export function couponWarning(checkout: Checkout, message: string): CheckoutWarning {
  return minimumWarning(checkout, message, [
    { text: 'Remove the coupon', icon: 'fa-circle-o', action: () => checkout.removeCoupon() },
  ])
}

function minimumWarning(
  { shell }: Checkout,
  message: string,
  ways: (PaymentWay | false)[],
): CheckoutWarning {
  const more = {
    text: 'Add more products',
    icon: 'fa-cart-plus',
    action: () => shell.goToCheckout(),
  }
  return {
    title: 'Oh Snap!',
    subtitle: 'You can either',
    message,
    viewId: 'Payment_Minimum_Delivery_Warning',
    ways: [more, ...ways.filter(way => way !== false)],
  }
}

/** Not every store has a counter. */
function toPickUp(checkout: Checkout): PaymentWay | false {
  return (
    checkout.offerTypeOptions.includes('pick_up') && {
      text: 'Change to pick up',
      icon: 'fa-shopping-basket',
      action: () => checkout.changeOfferTypeTo('pick_up'),
    }
  )
}
