import type { LatLng } from '../../bridge/remote-functions'
import { accepted } from '../../client/accepted'
import { orvix } from '../../client/orvix'

import type { MerchantRecord } from '../../client/records/merchant'
import { service } from '../../tools/service'
import { metresBetween } from './distance'
import { placeOfStore } from './place-of-store'
import { findPlace, type GeocodedPlace } from './places'

const MILES_PER_METRE = 0.000621371192
const LONGEST_SEARCH = 10_000

/** Where the shopper is, where an address is, and how far that is. */
class GeolocationService {
  geocodeAddress(address: string) {
    return findPlace({ address })
  }

  /** Where the device says that it is. */
  async getLocation(): Promise<[number, number]> {
    if (!navigator.geolocation) throw false
    const { coords } = await new Promise<GeolocationPosition>((resolve, reject) =>
      navigator.geolocation.getCurrentPosition(resolve, reject, {
        enableHighAccuracy: true,
        timeout: LONGEST_SEARCH,
      }),
    )
    return [coords.latitude, coords.longitude]
  }

  /** The device's position with its address. */
  async fetchAll(): Promise<GeocodedPlace> {
    const [lat, lng] = await this.getLocation()
    const place = await findPlace({ location: { lat, lng } })
    return { ...place, lat, lng }
  }

  /** Where the shopper's network is: near enough to begin a map with. */
  async getGeoIPLocation() {
    const data = await accepted(orvix().locationData(), ({ description }) => description)
    return { ...data, lat: data?.latitude, lng: data?.longitude }
  }

  /** In miles; nothing for a store without a place on the map. */
  distanceFromMerchant(point: LatLng, merchant: MerchantRecord): number | undefined {
    const place = placeOfStore(merchant)
    return place && metresBetween(point, place) * MILES_PER_METRE
  }
}

export const geolocation = service(() => new GeolocationService())
