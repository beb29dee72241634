import type { LatLng } from '../bridge/remote-functions'
import type { MerchantRecord } from '../client/records/merchant'
import { geolocation } from '../outside/maps/geolocation-service'

/** The distance to a store in miles, like "0.84". Undefined if a position isn't known. */
export function milesText(store: MerchantRecord, from: LatLng | undefined): string | undefined {
  return from && geolocation().distanceFromMerchant(from, store)?.toFixed(2)
}

/** Sorts stores by distance, and by name if that is equal. Stores without a position are last. */
export function nearestFirst<Store extends MerchantRecord>(
  stores: readonly Store[],
  from: LatLng | undefined,
): Store[] {
  const miles = new Map(stores.map(store => [store, milesText(store, from)]))
  const distanceOf = (store: Store) => Number(miles.get(store) ?? Number.POSITIVE_INFINITY)
  const byName = (a: Store, b: Store) =>
    (a.name ?? '').localeCompare(b.name ?? '', 'en', { sensitivity: 'base' })
  return [...stores].sort((a, b) =>
    distanceOf(a) === distanceOf(b) ? byName(a, b) : distanceOf(a) - distanceOf(b),
  )
}
