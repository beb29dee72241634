import type { LatLng } from '../../bridge/remote-functions'
import { dataOrThrow } from '../../client/data-or-throw'
import { orvix } from '../../client/orvix'

import type { MerchantRecord } from '../../client/records/merchant'
import { service } from '../../tools/service'
import { settings } from '../../tools/settings'
import { metresBetween } from './distance'
import { placeOfStore } from './place-of-store'
import { ADDRESSES_ONLY, findPlace, predictPlaces } from './places'

const MILES_PER_METRE = 0.000621371192
const LONGEST_SEARCH = 10_000

/** A position as browsers give it. */
type KnownPosition = Pick<GeolocationCoordinates, 'latitude' | 'longitude'>

/** Where the shopper is, where an address is, and how far that is. */
class GeolocationService {
  private storedLocation?: [lat: number, lng: number]

  /** The streets and towns that somebody may mean who has typed this much. */
  getPlaces(text: string) {
    return predictPlaces(text, ADDRESSES_ONLY)
  }

  geocodeAddress(address: string) {
    return findPlace({ address })
  }

  geocodePlace(placeId: string) {
    return findPlace({ placeId })
  }

  geocodeLocation(location: LatLng) {
    return findPlace({ location })
  }

  /** What stands at a point: the place, and its address in parts. */
  async getAddress(lat: number, lng: number) {
    const place = await this.geocodeLocation({ lat, lng })
    return { ...place, lat, lng, address: addressParts(place.stringAddress) }
  }

  /** Where the device says that it is. A position that is known already is answered as it is. */
  async getLocation(known?: KnownPosition): Promise<[lat: number, lng: number]> {
    if (known) return [known.latitude, known.longitude]
    if (!navigator.geolocation) throw false
    const { coords } = await new Promise<GeolocationPosition>((resolve, reject) => {
      const fail = (failure: GeolocationPositionError) => {
        console.error('Failed getting the location:', failure.message)
        reject(failure)
      }
      const options = { enableHighAccuracy: true, timeout: LONGEST_SEARCH }
      navigator.geolocation.getCurrentPosition(resolve, fail, options)
    })
    this.storedLocation = [coords.latitude, coords.longitude]
    return this.storedLocation
  }

  /** Where the device was when it told that last. */
  getStoredLocation() {
    return this.storedLocation
  }

  /** The device's position with its address. */
  async fetchAll(known?: KnownPosition) {
    const [lat, lng] = await this.getLocation(known)
    return this.getAddress(lat, lng)
  }

  /** Where the shopper's network is: near enough to begin a map with. */
  async getGeoIPLocation() {
    const data = await dataOrThrow(orvix().locationData(), ({ description }) => description)
    return { ...data, lat: data?.latitude, lng: data?.longitude }
  }

  /** Where a map begins when nobody knows where the shopper is. */
  async getOfficeLocation(): Promise<LatLng> {
    return settings.defaultLocation
  }

  /** In miles: "0.84". */
  distanceBetweenPoints(a: LatLng, b: LatLng): string {
    return (metresBetween(a, b) * MILES_PER_METRE).toFixed(2)
  }

  /** In miles; nothing for a store without a place on the map. */
  distanceFromMerchant(point: LatLng, merchant: MerchantRecord): number | undefined {
    const place = placeOfStore(merchant)
    return place && Number(this.distanceBetweenPoints(point, place))
  }
}

export const geolocation = service(() => new GeolocationService())

/** Of "1 Main St, Boston, MA 02108, USA". A part that the text lacks is missing. */
function addressParts(line: string) {
  const [street, city, region] = line.split(',').map(part => part.trim())
  const [state, zipcode] = region?.split(' ') ?? []
  return { street, city, state, zipcode }
}
