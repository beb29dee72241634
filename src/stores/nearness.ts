import type { LatLng } from '../bridge/remote-functions'
import type { MerchantRecord } from '../client/records/merchant'
import { geolocation } from '../outside/maps/geolocation-service'

/** "0.84": how many miles it is to a store. Nothing, where that is not known. */
export function milesText(store: MerchantRecord, from: LatLng | undefined): string | undefined {
  return from && geolocation().distanceFromMerchant(from, store)?.toFixed(2)
}

/** Stores at no known distance come last; where two are as far, their names decide. */
export function nearestFirst<Store extends MerchantRecord>(
  stores: readonly Store[],
  from: LatLng | undefined,
): Store[] {
  const miles = new Map(stores.map(store => [store, milesText(store, from)]))
  const away = (store: Store) => Number(miles.get(store) ?? Number.POSITIVE_INFINITY)
  const byName = (a: Store, b: Store) =>
    (a.name ?? '').localeCompare(b.name ?? '', 'en', { sensitivity: 'base' })
  return [...stores].sort((a, b) => (away(a) === away(b) ? byName(a, b) : away(a) - away(b)))
}
