import type { LatLng } from '../../bridge/remote-functions'
import type { MerchantRecord } from '../../client/records/merchant'

/** Where a store is, if it says so. Some records tell it in one way, some in the other. */
export function placeOfStore({ address }: Partial<MerchantRecord>): LatLng | undefined {
  const [lng, lat] = address?.location?.coordinates ?? []
  const place = typeof lat === 'number' ? { lat, lng } : { ...address?.address_properties }
  // Where nobody has found the address, a record may say null.
  return typeof place.lat === 'number' && typeof place.lng === 'number'
    ? { lat: place.lat, lng: place.lng }
    : undefined
}
