// @vitest-environment jsdom
import { afterEach, beforeEach, expect, test } from 'vitest'
import type { Backend } from '../../../stand-ins/backend/backend'
import { defineGoogleMaps } from '../../../stand-ins/maps/define-google-maps'
import { openBackend } from '../../../stand-ins/open-backend'
import { type ChoiceOptions, StoreChoice } from './store-choice'

defineGoogleMaps()
let backend: Backend
// Opened before each test and closed after it, so the stores and faults belong to one test.
beforeEach(async () => {
  backend = await openBackend()
})
afterEach(() => backend.close())

const PROVIDENCE = '12 Benefit Street, Providence'
const NEW_YORK = '100 Fifth Avenue, New York'

async function loadChoice(options: Partial<ChoiceOptions>) {
  // The same three stores go in as ids and as records. The ids are for the search at the backend;
  // the records are what `StoreChoice` filters by offer when that search is refused, without a
  // second request.
  const merchants = backend.shop.stores.slice(0, 3)
  const merchantsIds = merchants.map(({ id }) => id)
  const choice = new StoreChoice(() => ({ merchantsIds, merchants, ...options }))
  await choice.loadStoresNear(await choice.findStartPlace())
  return choice
}
/**
 * Gives undefined, not an empty list, as long as no stores have been set.
 */
const towns = ({ stores }: StoreChoice) => stores?.map(({ address }) => address?.city)

// The order of the towns matters, because the stores are sorted by distance from the address.
// Delivery shortens the list to Providence for an address there, while the New York row expects
// the two stores that deliver elsewhere, with Newport as the nearer one.
test.each<
  [offer: ChoiceOptions['offerType'], at: string, towns: string[], isOfferTypeUnavailable: boolean]
>([
  ['pickup', PROVIDENCE, ['Providence', 'Newport', 'Westerly'], false],
  ['delivery', PROVIDENCE, ['Providence'], false],
  ['delivery', NEW_YORK, ['Newport', 'Providence'], true],
])(
  '%s at %s finds stores in %j',
  async (offerType, userAddress, expected, isOfferTypeUnavailable) => {
    const choice = await loadChoice({ offerType, userAddress })
    expect(towns(choice)).toEqual(expected)
    expect(choice.isOfferTypeUnavailable).toBe(isOfferTypeUnavailable)
  },
)

test('the next search starts at the shopper’s last address', async () => {
  // Only the map's centre links the two choices, as each has its own fields. `StoreChoice` moves
  // that centre whenever it sets `distancesFrom`.
  const { distancesFrom } = await loadChoice({ userAddress: NEW_YORK })
  expect((await loadChoice({})).distancesFrom).toEqual(distancesFrom)
})

test('after an unknown address or a lost connection there is a message, and the stores stay', async () => {
  const choice = await loadChoice({ userAddress: '99 Nowhere', offerType: 'pickup' })
  expect(choice.addressProblem).toBe('We could not find this address.')
  expect(towns(choice)).toHaveLength(3)
  // Broken only after the first load, so that there are already three stores in the list which a
  // failed request could lose.
  backend.faults.break('merchants.getMultipleDetails', 500)
  await choice.loadStoresNear(choice.distancesFrom!)
  expect(choice).toMatchObject({
    isOfferTypeUnavailable: false,
    failure: expect.stringContaining('connection'),
  })
  expect(towns(choice)).toHaveLength(3)
})
