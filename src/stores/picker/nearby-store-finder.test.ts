// @vitest-environment jsdom
import { afterEach, beforeEach, expect, test } from 'vitest'
import type { Backend } from '../../../stand-ins/backend/backend'
import { defineGoogleMaps } from '../../../stand-ins/maps/define-google-maps'
import { startTestBackend } from '../../../stand-ins/start-test-backend'
import { type NearbySearchOptions, NearbyStoreFinder } from './nearby-store-finder'

defineGoogleMaps()
let backend: Backend
// The backend is new for each test, so a fault set in one doesn't carry over to the next.
beforeEach(async () => {
  backend = await startTestBackend()
})
afterEach(() => backend.close())

const PROVIDENCE = '12 Benefit Street, Providence'
const NEW_YORK = '100 Fifth Avenue, New York'

/**
 * The start place has to be settled first, since the search takes it as its argument. Given
 * options override the default ids.
 */
async function createLoadedFinder(options: Partial<NearbySearchOptions>) {
  const merchantsIds = backend.database.stores.slice(0, 3).map(({ id }) => id)
  const finder = new NearbyStoreFinder(() => ({ merchantsIds, ...options }))
  await finder.loadStoresNear(await finder.chooseStartPlace())
  return finder
}
const towns = ({ stores }: NearbyStoreFinder) => stores?.map(({ address }) => address?.city)

// Towns are expected nearest first. In the last row the search for New York is refused, so the
// finder loads the same three ids without an offer type and keeps those with delivery: Newport and
// Providence, but not Westerly.
test.each<
  [
    offer: NearbySearchOptions['offerType'],
    at: string,
    towns: string[],
    isOfferTypeUnavailable: boolean,
  ]
>([
  ['pickup', PROVIDENCE, ['Providence', 'Newport', 'Westerly'], false],
  ['delivery', PROVIDENCE, ['Providence'], false],
  ['delivery', NEW_YORK, ['Newport', 'Providence'], true],
])(
  'a search for %s at %s lists the stores in %j',
  async (offerType, userAddress, expected, isOfferTypeUnavailable) => {
    const finder = await createLoadedFinder({ offerType, userAddress })
    expect(towns(finder)).toEqual(expected)
    expect(finder.isOfferTypeUnavailable).toBe(isOfferTypeUnavailable)
  },
)

test('the next search starts at the shopper’s last address', async () => {
  // The second finder gets no address, so it starts at the map's centre, which the first finder
  // moved to New York when it loaded its stores.
  const { distanceOrigin } = await createLoadedFinder({ userAddress: NEW_YORK })
  expect((await createLoadedFinder({})).distanceOrigin).toEqual(distanceOrigin)
})

test('the list keeps its stores after an unknown address or a lost connection', async () => {
  // An address that can't be found leads to the approximate location, so the search still runs and
  // finds all three stores.
  const finder = await createLoadedFinder({ userAddress: '99 Nowhere', offerType: 'pickup' })
  expect(finder.addressProblem).toBe('We could not find this address.')
  expect(towns(finder)).toHaveLength(3)
  // The failure counts as a lost request, not a refusal, so the finder sets `failure` and leaves
  // the loaded list alone.
  backend.faults.break('merchants.getMultipleDetails', 500)
  await finder.loadStoresNear(finder.distanceOrigin!)
  expect(finder).toMatchObject({
    isOfferTypeUnavailable: false,
    failure: expect.stringContaining('connection'),
  })
  expect(towns(finder)).toHaveLength(3)
})
