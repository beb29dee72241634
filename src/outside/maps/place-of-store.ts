import type { LatLng } from '../../bridge/remote-functions'
import type { MerchantRecord } from '../../client/records/merchant'

/** Where a store is, if it says so. Some records tell it in one way, some in the other. */
export function placeOfStore({ address }: Partial<MerchantRecord>): LatLng | undefined {
  const [lng, lat] = address?.location?.coordinates ?? []
  const place = { lat, lng, ...(lat === undefined && address?.address_properties) }
  return place.lat === undefined || place.lng === undefined ? undefined : (place as LatLng)
}
