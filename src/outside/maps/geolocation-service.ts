import { accepted } from '../../client/accepted'
import { orvix } from '../../client/orvix'
import type { MerchantRecord } from '../../client/records/merchant'
import { service } from '../../tools/service'
import { settings } from '../../tools/settings'
import { metresBetween } from './distance'
import { placeOfStore } from './place-of-store'
import { findPlace, type Place, predictPlaces } from './places'

export interface Point {
  lat: number
  lng: number
}

const MILES_PER_METRE = 0.000621371192
const LONGEST_SEARCH = 10_000

/** Where the shopper is, where an address is, and how far that is. */
export class GeolocationService {
  private found?: [lat: number, lng: number]

  /** What somebody may mean who has typed this much. */
  getPlaces(text: string) {
    return predictPlaces(text, { types: ['geocode'] })
  }

  geocodeAddress(address: string) {
    return findPlace({ address })
  }

  geocodePlace(placeId: string) {
    return findPlace({ placeId })
  }

  geocodeLocation(location: Point) {
    return findPlace({ location })
  }

  /** The address at a point. */
  async getAddress(lat: number, lng: number) {
    const place = await findPlace({ location: { lat, lng } })
    return { ...place, lat, lng, address: partsOf(place) }
  }

  /** Where the device says that it is; a position that is known already is taken as it is. */
  async getLocation(known?: { latitude: number; longitude: number }): Promise<[number, number]> {
    if (known) return [known.latitude, known.longitude]
    if (!navigator.geolocation) throw false
    const { coords } = await new Promise<GeolocationPosition>((resolve, reject) =>
      navigator.geolocation.getCurrentPosition(resolve, reject, {
        enableHighAccuracy: true,
        timeout: LONGEST_SEARCH,
      }),
    )
    this.found = [coords.latitude, coords.longitude]
    return this.found
  }

  /** The device's position with its address. */
  async fetchAll(known?: { latitude: number; longitude: number }) {
    const [lat, lng] = await this.getLocation(known)
    return this.getAddress(lat, lng)
  }

  /** Where the shopper's network is: near enough to begin a map with. */
  async getGeoIPLocation() {
    const data = await accepted(orvix().locationData(), ({ description }) => description)
    return { ...data, lat: data?.latitude, lng: data?.longitude }
  }

  async getOfficeLocation() {
    return settings.defaultLocation
  }

  getStoredLocation() {
    return this.found
  }

  /** In miles, as a text. */
  distanceBetweenPoints(a: Point, b: Point): string {
    return (metresBetween(a, b) * MILES_PER_METRE).toFixed(2)
  }

  /** Nothing for a store without a place on the map. */
  distanceFromMerchant(point: Point, merchant: MerchantRecord): number | undefined {
    const place = placeOfStore(merchant)
    return place && Number(this.distanceBetweenPoints(point, place))
  }
}

export const geolocation = service(() => new GeolocationService())

/** "1 Main St, Boston, MA 02108, USA" in its parts. */
function partsOf({ stringAddress }: Place) {
  const [street, city, region = ''] = stringAddress.split(',').map(part => part.trim())
  const [state, zipcode] = region.split(' ')
  return { street, city, state: state || undefined, zipcode }
}
