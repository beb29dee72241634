import { type ApiResult, succeeded } from '../../client/api-result'
import { failureText } from '../../client/failure-text'
import { orvix } from '../../client/orvix'
import type { AddressRecord } from '../../client/records/address'
import type { MerchantRecord } from '../../client/records/merchant'
import type { OfferedWindow, OrderWindow } from '../../client/records/order'
import type { Cart } from '../../models/cart'
import type { Schedule } from '../../shopper/checkout/order-scheduler'
import { dueDateAndTime, isSameWindow } from '../../shopper/checkout/schedule'
import { announceChange } from '../../tools/changes'
import { latestOnly } from '../../tools/latest-only'
import { readLocalTime } from '../../tools/local-time'

// When an order is due. The cart keeps what the store offers, and what is chosen of it.

interface DatedOrder {
  readonly cart: Cart
  readonly merchant?: MerchantRecord
  readonly customer: { default_address?: AddressRecord }
}

/** The times at which a store can serve an order, and the one of them that is wanted. */
export class OrderTimes {
  /** Why they could not be had. */
  problem = ''
  private readonly requests = latestOnly()

  constructor(
    private readonly order: DatedOrder,
    private readonly onChange: () => void,
  ) {}

  async load() {
    const isLatest = this.requests()
    this.problem = ''
    const problem = await askForTimes(this.order.cart, this.order.customer.default_address)
    if (isLatest()) this.problem = problem
    announceChange()
  }

  choose(window: Partial<OrderWindow>) {
    setTime(this.order.cart, window)
    this.onChange()
  }

  ensureOfferedTime() {
    chooseFirstTime(this.order.cart, this.order.merchant?.allow_future_orders)
  }

  /** For a picker to read as long as it is open. Times run out meanwhile: it begins with today's. */
  openSchedule(): () => Schedule {
    void this.load()
    return () => ({
      times: offeredTimes(this.order.cart),
      problem: this.problem,
      retry: () => void this.load(),
      chosen: chosenTime(this.order.cart),
      allowFutureOrders: this.order.merchant?.allow_future_orders,
      onSelect: window => this.choose(window),
    })
  }
}

export function offeredTimes(cart: Cart): OfferedWindow[] | undefined {
  return cart.isPickup() ? cart.pickup_days : cart.delivery_times
}

export function chosenTime(cart: Cart): Partial<OrderWindow> {
  return cart.isPickup() ? cart.pickupWindow : cart.deliveryWindow
}

export function setTime(cart: Cart, window: Partial<OrderWindow>) {
  if (cart.isPickup()) Object.assign(cart, { pickupWindow: window, pickupDay: window.start })
  else cart.deliveryWindow = window
}

/** Nothing, when it is for as soon as possible. */
export function dueDate(cart: Cart): Date | undefined {
  return cart.isForNow() ? undefined : startOf(chosenTime(cart))
}

/** In two texts; nothing while no time is chosen. */
export function timeTexts(cart: Cart) {
  const window = chosenTime(cart)
  if (cart.isShipping() || !window.start) return undefined
  return dueDateAndTime(cart.isForNow(), window)
}

/** Tells what went wrong. What the store offered before stays when it does not answer. */
async function askForTimes(cart: Cart, address?: AddressRecord): Promise<string> {
  if (cart.isShipping()) return ''
  const { merchantId } = cart
  const order = cart.generateCartStructure()
  const question = cart.isPickup()
    ? orvix().getPickupDays(merchantId, order)
    : orvix().getDeliveryTimes(merchantId, address, order)
  const answer = await question.catch((failure: unknown) => failure as ApiResult<OfferedWindow[]>)
  if (!succeeded(answer)) {
    console.error(`Can't get ${cart.isPickup() ? 'pickup days' : 'delivery times'}`, answer)
    return failureText(answer)
  }
  if (cart.isPickup()) cart.pickup_days = answer.data ?? []
  else cart.delivery_times = answer.data ?? []
  return ''
}

/** What shows is what is ordered: a time that the store no longer offers gives way to its first. */
function chooseFirstTime(cart: Cart, allowsLater?: boolean) {
  const times = offeredTimes(cart) ?? []
  const chosen = chosenTime(cart)
  const isOffered = times.some(time => isSameWindow(windowOf(time), chosen))
  const isLater = allowsLater && +(startOf(chosen) ?? 0) > Date.now()
  if (isOffered || isLater) return
  const [first] = times
  // When a courier can't come at once, the shopper chooses when.
  const isTaken = first && (cart.isPickup() || first === 'Now')
  setTime(cart, isTaken ? windowOf(first) : {})
}

function windowOf(time: OfferedWindow): OrderWindow {
  return time === 'Now' ? { start: time } : time
}

function startOf({ start }: Partial<OrderWindow>): Date | undefined {
  if (!start || start === 'Now') return undefined
  return typeof start === 'string' ? readLocalTime(start) : start
}
