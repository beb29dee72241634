import type { LatLng } from '../../bridge/remote-functions'
import { dataOrThrow } from '../../client/data-or-throw'
import { orvix } from '../../client/orvix'
import type { MerchantRecord } from '../../client/records/merchant'
import { lazyService } from '../../tools/lazy-service'
import { settings } from '../../tools/settings'
import { metresBetween } from './distance'
import { ADDRESSES_ONLY, findPlace, predictPlaces } from './places'
import { positionOfStore } from './position-of-store'

const MILES_PER_METRE = 0.000621371192
/** How long the device may search for its position. */
const TIMEOUT_MS = 10_000

/** A position as browsers write it: with `latitude` and `longitude`, and not `lat` and `lng`. */
type BrowserPosition = Pick<GeolocationCoordinates, 'latitude' | 'longitude'>

/** Finds the positions of shoppers and addresses, and the distance to a store. */
class GeolocationService {
  private storedLocation?: [lat: number, lng: number]

  /** Suggests addresses, streets and towns for a text that the shopper is still typing. */
  getPlaces(text: string) {
    return predictPlaces(text, ADDRESSES_ONLY)
  }

  geocodeAddress(address: string) {
    return findPlace({ address })
  }

  geocodePlace(placeId: string) {
    return findPlace({ placeId })
  }

  /** Finds the address at a position. */
  geocodeLocation(location: LatLng) {
    return findPlace({ location })
  }

  /** Finds the address at a position, and splits it into street, city, state and zip code. */
  async getAddress(lat: number, lng: number) {
    const place = await this.geocodeLocation({ lat, lng })
    return { ...place, lat, lng, address: addressParts(place.stringAddress) }
  }

  /** Returns the device's position. Asks the device only if the caller gives no `known` position. */
  async getLocation(known?: BrowserPosition): Promise<[lat: number, lng: number]> {
    if (known) return [known.latitude, known.longitude]
    if (!navigator.geolocation) throw false
    const { coords } = await new Promise<GeolocationPosition>((resolve, reject) => {
      const fail = (failure: GeolocationPositionError) => {
        console.error('Failed getting the location:', failure.message)
        reject(failure)
      }
      const options = { enableHighAccuracy: true, timeout: TIMEOUT_MS }
      navigator.geolocation.getCurrentPosition(resolve, fail, options)
    })
    this.storedLocation = [coords.latitude, coords.longitude]
    return this.storedLocation
  }

  /** The last position that `getLocation` got from the device. */
  getStoredLocation() {
    return this.storedLocation
  }

  /** Finds the device's position and the address there. */
  async fetchAll(known?: BrowserPosition) {
    const [lat, lng] = await this.getLocation(known)
    return this.getAddress(lat, lng)
  }

  /** Asks the backend for the approximate position of the shopper's IP address. */
  async getGeoIPLocation() {
    const data = await dataOrThrow(orvix().locationData(), ({ description }) => description)
    return { ...data, lat: data?.latitude, lng: data?.longitude }
  }

  /** The position at which a map opens if the shopper's position is unknown. */
  async getOfficeLocation(): Promise<LatLng> {
    return settings.defaultLocation
  }

  /** The distance in miles, like "0.84". */
  distanceBetweenPoints(a: LatLng, b: LatLng): string {
    return (metresBetween(a, b) * MILES_PER_METRE).toFixed(2)
  }

  /** The distance in miles, or undefined if the store's position is unknown. */
  distanceFromMerchant(point: LatLng, merchant: MerchantRecord): number | undefined {
    const place = positionOfStore(merchant)
    return place && Number(this.distanceBetweenPoints(point, place))
  }
}

export const geolocation = lazyService(() => new GeolocationService())

/** Splits an address like "1 Main St, Boston, MA 02108, USA". Missing parts are undefined. */
function addressParts(line: string) {
  const [street, city, region] = line.split(',').map(part => part.trim())
  const [state, zipcode] = region?.split(' ') ?? []
  return { street, city, state, zipcode }
}
