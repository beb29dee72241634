import { type ApiResult, succeeded } from '../../client/api-result'
import { failureCode, failureText } from '../../client/failure-text'
import { orvix } from '../../client/orvix'
import type { AddressRecord } from '../../client/records/address'
import type { MerchantRecord } from '../../client/records/merchant'
import type { OfferedTime, TimeWindow } from '../../client/records/order'
import type { Cart } from '../../models/cart'
import type { SchedulerOptions } from '../../shopper/checkout/order-scheduler'
import { dueDateAndTime, hasSameStart } from '../../shopper/checkout/schedule'
import { getStoreHours } from '../../stores/store-hours'
import { announceChange } from '../../tools/changes'
import { LatestOnly } from '../../tools/latest-only'
import { parseLocalTime } from '../../tools/local-time'

// The times at which a store can deliver an order or have it ready, and the time that the shopper has chosen.
// The cart has both.

/** What `OrderTimes` needs to know of an order. */
interface OrderToSchedule {
  readonly cart: Cart
  readonly merchant?: MerchantRecord
  readonly customer: { default_address?: AddressRecord }
}

/** Loads the times that the store offers for an order, and changes the chosen time. */
export class OrderTimes {
  /** Why the times could not be loaded. */
  problem = ''
  private readonly latestRequest = new LatestOnly()

  constructor(
    private readonly order: OrderToSchedule,
    private readonly onChange: () => void,
  ) {}

  async load() {
    const isLatest = this.latestRequest.start()
    this.problem = ''
    const problem = await loadTimes(this.order.cart, this.order.customer.default_address)
    if (isLatest()) this.problem = problem
    announceChange()
  }

  choose(window: Partial<TimeWindow>) {
    setChosenTime(this.order.cart, window)
    this.onChange()
  }

  /** If the chosen time is over, or was never offered, chooses the first time that the store offers, or none. */
  replaceUnofferedTime() {
    const { cart } = this.order
    const times = offeredTimes(cart) ?? []
    const chosen = chosenTime(cart)
    const isOffered = times.some(time => hasSameStart(toTimeWindow(time), chosen))
    if (isOffered || this.isFutureTimeOutsideList(chosen, times)) return
    const [first] = times
    // A pick-up, or a delivery "Now", gets the first time. A later delivery time is the shopper's choice.
    const isUsable = first && (cart.isPickup() || first === 'Now')
    setChosenTime(cart, isUsable ? toTimeWindow(first) : {})
  }

  /**
   * Whether the shopper has chosen a time that the store doesn't offer in its list, and that is still to
   * come. Some stores allow such times.
   *
   * If the device's clock is behind the store's, the chosen time may be over at the store. For example, it is 8 PM on
   * the device, the shopper has chosen 9 PM, and the next time in the list is 10 PM. If the store is usually open at
   * 9 PM, it would still offer that time, so the time must be over. If the store is usually closed at 9 PM, the time
   * can still come.
   */
  private isFutureTimeOutsideList(chosen: Partial<TimeWindow>, times: OfferedTime[]): boolean {
    const time = startDateOf(chosen)
    if (!time || !this.order.merchant?.allow_future_orders) return false
    const next = times.find(offered => offered !== 'Now')
    if (next && time >= parseLocalTime(next.start)) return true
    return +time > Date.now() && (!next || this.isClosedAt(time))
  }

  private isClosedAt(time: Date): boolean {
    return getStoreHours(this.order.merchant ?? {}).isClosedAt(time, this.order.cart.offer_type)
  }

  /**
   * Loads the offered times again for a time picker. The picker calls the returned function whenever it is
   * drawn, and shows the result.
   */
  loadForTimePicker(): () => SchedulerOptions {
    void this.load()
    return () => ({
      times: offeredTimes(this.order.cart),
      loadError: this.problem,
      retry: () => void this.load(),
      chosen: chosenTime(this.order.cart),
      allowFutureOrders: this.order.merchant?.allow_future_orders,
      isClosedAt: time => this.isClosedAt(time),
      onSelect: window => this.choose(window),
    })
  }
}

export function offeredTimes(cart: Cart): OfferedTime[] | undefined {
  return cart.isPickup() ? cart.pickup_days : cart.delivery_times
}

export function chosenTime(cart: Cart): Partial<TimeWindow> {
  return cart.isPickup() ? cart.pickupWindow : cart.deliveryWindow
}

export function setChosenTime(cart: Cart, window: Partial<TimeWindow>) {
  if (cart.isPickup()) Object.assign(cart, { pickupWindow: window, pickupDay: window.start })
  else cart.deliveryWindow = window
}

/** When the order is due. Undefined if the shopper wants it as soon as possible. */
export function dueDate(cart: Cart): Date | undefined {
  return cart.isForNow() ? undefined : startDateOf(chosenTime(cart))
}

/** The chosen date and time as texts. Undefined without a chosen time, and for shipping. */
export function chosenTimeTexts(cart: Cart) {
  const window = chosenTime(cart)
  if (cart.isShipping() || !window.start) return undefined
  return dueDateAndTime(cart.isForNow(), window)
}

/**
 * Loads the offered times into the cart. Returns an error text, or ''. After a failure, the cart keeps the
 * times that it had.
 */
async function loadTimes(cart: Cart, address?: AddressRecord): Promise<string> {
  if (cart.isShipping()) return ''
  const { merchantId } = cart
  const order = cart.generateCartStructure()
  const request = cart.isPickup()
    ? orvix().getPickupDays(merchantId, order)
    : orvix().getDeliveryTimes(merchantId, address, order)
  const answer = await request.catch((failure: unknown) => failure as ApiResult<OfferedTime[]>)
  if (!succeeded(answer)) {
    console.error(
      `Can't get ${cart.isPickup() ? 'pickup days' : 'delivery times'}`,
      failureCode(answer),
    )
    return failureText(answer)
  }
  if (cart.isPickup()) cart.pickup_days = answer.data ?? []
  else cart.delivery_times = answer.data ?? []
  return ''
}

function toTimeWindow(time: OfferedTime): TimeWindow {
  return time === 'Now' ? { start: time } : time
}

function startDateOf({ start }: Partial<TimeWindow>): Date | undefined {
  if (!start || start === 'Now') return undefined
  return typeof start === 'string' ? parseLocalTime(start) : start
}
