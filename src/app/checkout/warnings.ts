import type { OfferType } from '../../client/records/search'
import type { WarningChoice } from '../../shopper/checkout/payment-warning'
import { hasSameStart } from '../../shopper/checkout/schedule'
import { getStoreHours, type StoreHours } from '../../stores/store-hours'
import { formatTime } from '../../tools/format-time'
import { parseLocalTime } from '../../tools/local-time'
import { shortMoney } from '../../tools/money'
import type { CheckoutPopups, CheckoutWarning } from './checkout-flow'
import type { OrderForm } from './order-form'
import { chosenTime, offeredTimes } from './order-times'

/**
 * A warning that the store doesn't deliver at the chosen time, with other times to choose from. Undefined if
 * the store delivers now, or does offer the chosen time.
 */
export function createScheduleWarning(
  form: OrderForm,
  popups: Pick<CheckoutPopups, 'openScheduler'>,
): CheckoutWarning | undefined {
  const { cart, merchant = { id: '' } } = form
  const times = offeredTimes(cart) ?? []
  if (!cart.isDelivery() || times[0] === 'Now') return undefined
  if (times.some(time => time !== 'Now' && hasSameStart(time, chosenTime(cart)))) return undefined

  const hours = getStoreHours(merchant)
  const [next] = times
  const choices: (WarningChoice | false | undefined)[] = [
    next !== undefined && {
      text: deliverOnText(next),
      icon: 'fa-clock-o',
      action: () => form.orderTimes.choose(next),
    },
    {
      text: 'Schedule a time',
      icon: 'pm-icon-round-clock',
      action: () => popups.openScheduler(form.orderTimes.loadForTimePicker()),
    },
    hours.isOpenNow('pick_up') && pickUpChoice(form),
  ]
  return {
    title: 'Schedule Delivery',
    subtitle: 'What would you like to do?',
    message: [hoursText(hours, 'pick_up', 'Store'), hoursText(hours, 'delivery', 'Delivery')].join(
      '',
    ),
    analyticsName: 'Payment_Deliver_Change_Warning',
    choices: choices.filter(choice => Boolean(choice)) as WarningChoice[],
  }
}

function deliverOnText(window: { start: string; end: string }): string {
  const [start, end] = [window.start, window.end].map(parseLocalTime) as [Date, Date]
  return `Deliver on: ${formatTime(start, 'MMM dd')}<br>${formatTime(start, 'hh:mma')} - ${formatTime(end, 'hh:mma')}`
}

function hoursText(hours: StoreHours, type: OfferType, name: string): string {
  const { opening, closing, closed } = hours.getDayHours(new Date(), type)
  if (closed) return `<p>Our ${name} is Closed</p>`
  const [from, to] = [opening, closing].map(time => formatTime(time, 'h:mm a'))
  return `<p>Our ${name} Hours are:<br> ${from} - ${to}</p>`
}

/** Warns that delivery has a fee, or that the order is too small to be delivered. */
export function createDeliveryFeeWarning(form: OrderForm): CheckoutWarning | undefined {
  const fee = feeToAccept(form)
  const pay = payFeeChoice(form)
  if (!fee?.prevent_sale && !pay) return undefined
  return createAddProductsWarning(form, fee?.reason ?? '', [pay, pickUpChoice(form)])
}

/** Warns that the order is too small for its promo code. */
export function createCouponWarning(form: OrderForm, message: string): CheckoutWarning {
  return createAddProductsWarning(form, message, [
    payFeeChoice(form),
    { text: 'Remove the coupon', icon: 'fa-circle-o', action: () => form.coupon.remove() },
  ])
}

/** The delivery fee that the shopper has to accept. Undefined if the store charges the fee without asking. */
function feeToAccept({ cart }: OrderForm) {
  const fee = cart.isDelivery() ? cart.order.deliveryFee : undefined
  return fee?.force_delivery_fee ? undefined : fee
}

/** The choice to pay the delivery fee; false once the shopper has agreed to it. */
function payFeeChoice(form: OrderForm): WarningChoice | false {
  const { amount = 0, prevent_sale } = feeToAccept(form) ?? {}
  if (prevent_sale || form.hasAcceptedDeliveryFee || amount <= 0) return false
  return {
    text: `Pay ${shortMoney(amount)} delivery fee`,
    icon: 'fa-usd',
    action: () => form.acceptDeliveryFee(),
  }
}

/** A warning whose first choice is to add more products to the order. */
function createAddProductsWarning(
  { flow }: OrderForm,
  message: string,
  choices: (WarningChoice | false)[],
): CheckoutWarning {
  const more = {
    text: 'Add more products',
    icon: 'fa-cart-plus',
    action: () => flow.goToCheckout(),
  }
  return {
    title: 'Oh Snap!',
    subtitle: 'You can either',
    message,
    analyticsName: 'Payment_Minimum_Delivery_Warning',
    choices: [more, ...choices.filter(choice => choice !== false)],
  }
}

/** The choice to pick the order up. False if the store has no pick-up. */
export function pickUpChoice(form: OrderForm): WarningChoice | false {
  return (
    form.offerTypeOptions.includes('pick_up') && {
      text: 'Change to pick up',
      icon: 'fa-shopping-basket',
      action: () => form.changeOfferTypeTo('pick_up'),
    }
  )
}
