import { API_ERROR } from '../../../src/client/api-result'
import type { DeliveryArea, WeekHours } from '../../../src/client/records/merchant'
import type { OfferedTime } from '../../../src/client/records/order'
import { priceText, toCents } from '../money'
import { numberOf, type RequestParameters, recordOf, textOf } from '../parameters'
import { Refusal } from '../refusal'
import { isInside, milesBetween, type Point, positionsByZipcode } from '../shop/places'
import { minimumOrderDollars, type Store } from '../shop/stores'

/** What the delivery of an order costs. These fields are sent to the client under the same names. */
export interface DeliveryFee {
  /** In cents. */
  amount: number
  /** Tells the shopper why delivery costs something, or why it is refused. */
  reason: string
  /** The order is too small to be delivered. */
  prevent_sale: boolean
  /** Shoppers always pay this fee, even for a large order. */
  force_delivery_fee: boolean
}

/** The fee for delivering an order with this subtotal to an address; amounts in cents. */
export function calculateDeliveryFee(
  store: Store,
  address: RequestParameters,
  subtotal: number,
): DeliveryFee {
  const position = findPosition(address, store)
  const area = position && findDeliveryArea(store, position)
  if (!store.delivery || !position || !area) {
    throw new Refusal(API_ERROR.noDelivery, `${store.name} does not deliver to this address.`)
  }
  const freeFrom = toCents(area.minimum_delivery ?? 0)
  const minimum = toCents(minimumOrderDollars[area.id ?? ''] ?? 0)
  const isForced = Boolean(area.force_delivery_fee)
  if (subtotal < minimum) {
    const reason = `The minimum order for delivery to this address is ${priceText(minimum)}.`
    return { amount: 0, reason, prevent_sale: true, force_delivery_fee: false }
  }
  if (subtotal >= freeFrom && !isForced) {
    return { amount: 0, reason: '', prevent_sale: false, force_delivery_fee: false }
  }
  const miles = Math.ceil(milesBetween(store.address.location.coordinates, position))
  const perMile = area.delivery_fee_type === 'pay_per_mile'
  return {
    amount: perMile ? toCents(area.base_fee ?? 0) + miles * 100 : toCents(area.delivery_fee ?? 0),
    reason: isForced ? '' : `Delivery is free for orders of ${priceText(freeFrom)} or more.`,
    prevent_sale: false,
    force_delivery_fee: isForced,
  }
}

/**
 * The position of an address, by its coordinates or its zip code. Any other address in the store's
 * town gets the position of the store.
 */
function findPosition(address: RequestParameters, store: Store): Point | undefined {
  const { lat, lng } = recordOf(address.location)
  if (lat && lng) return [numberOf(lng), numberOf(lat)]
  const byZipcode = positionsByZipcode[textOf(address.zipcode)]
  const sameTown = textOf(address.city).trim().toLowerCase() === store.address.city.toLowerCase()
  return byZipcode ?? (sameTown ? store.address.location.coordinates : undefined)
}

function findDeliveryArea({ delivery_areas }: Store, position: Point): DeliveryArea | undefined {
  return delivery_areas.areas.find(area => isInside(position, area.coordinates[0]!))
}

const HOUR_MS = 60 * 60 * 1000
const weekdays = ['sun', 'mon', 'tue', 'wed', 'thu', 'fri', 'sat'] as const

/** The opening hours that begin on this day. They may end on the next morning. */
function openingHoursOn(hours: WeekHours, day: Date): [opening: Date, closing: Date] | undefined {
  const { opening, closing } = hours[weekdays[day.getDay()]!] ?? {}
  if (!opening || !closing) return undefined
  const at = (time: string) => {
    const [hour = 0, minute = 0] = time.split(':').map(Number)
    return new Date(day.getFullYear(), day.getMonth(), day.getDate(), hour, minute)
  }
  const end = at(closing)
  if (closing < opening) end.setDate(end.getDate() + 1)
  // "23:59" means open until midnight.
  if (closing === '23:59') end.setMinutes(60)
  return [at(opening), end]
}

export function isOpen(hours: WeekHours, moment: Date): boolean {
  const yesterday = new Date(moment.getTime() - 24 * HOUR_MS)
  return [yesterday, moment].some(day => {
    const range = openingHoursOn(hours, day)
    return range && moment >= range[0] && moment < range[1]
  })
}

/** Time windows of one hour, within the opening hours of the next seven days. */
export function getOneHourWindows(hours: WeekHours, now: Date): Exclude<OfferedTime, 'Now'>[] {
  const windows = []
  for (let days = 0; days < 7; days++) {
    const day = new Date(now.getFullYear(), now.getMonth(), now.getDate() + days)
    const range = openingHoursOn(hours, day)
    if (!range) continue
    const start = new Date(range[0])
    if (start.getMinutes()) start.setMinutes(60, 0, 0)
    for (; start.getTime() + HOUR_MS <= range[1].getTime(); start.setHours(start.getHours() + 1)) {
      if (start > now) {
        windows.push({
          start: formatLocalTime(start),
          end: formatLocalTime(new Date(start.getTime() + HOUR_MS)),
        })
      }
    }
  }
  return windows
}

/** Formats a moment as the store's local time, without a time zone: "2024-03-07T17:00:00". */
export function formatLocalTime(moment: Date): string {
  const twoDigits = (number: number) => String(number).padStart(2, '0')
  const day = [
    moment.getFullYear(),
    twoDigits(moment.getMonth() + 1),
    twoDigits(moment.getDate()),
  ].join('-')
  const time = [moment.getHours(), moment.getMinutes(), moment.getSeconds()]
    .map(twoDigits)
    .join(':')
  return `${day}T${time}`
}

export function checkDeliveryTime(store: Store, start: string | undefined, now: Date): void {
  const moment = start ? new Date(start.slice(0, 19)) : now
  if (moment.getTime() > now.getTime() - HOUR_MS && isOpen(store.delivery_hours, moment)) return
  throw new Refusal(
    API_ERROR.noDeliveryAttThisTime,
    `${store.name} does not deliver at this time. Please choose another time.`,
  )
}
