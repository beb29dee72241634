import type { LatLng } from '../../bridge/remote-functions'
import type { MerchantRecord } from '../../client/records/merchant'

/** Some records have the position in `coordinates`, some in `address_properties`, some nowhere. */
export function positionOfStore({ address }: Partial<MerchantRecord>): LatLng | undefined {
  const [lng, lat] = address?.location?.coordinates ?? []
  const place = typeof lat === 'number' ? { lat, lng } : { ...address?.address_properties }
  // If the backend couldn't find the address, the coordinates can be null.
  return typeof place.lat === 'number' && typeof place.lng === 'number'
    ? { lat: place.lat, lng: place.lng }
    : undefined
}
