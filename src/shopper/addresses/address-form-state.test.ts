// @vitest-environment jsdom
import { beforeEach, expect, test, vi } from 'vitest'
import { defineGoogleMaps } from '../../../stand-ins/maps/define-google-maps'
import { POSSIBLE_FAULTS, simulatedFaults } from '../../../stand-ins/simulated-faults'
import type { AddressRecord } from '../../client/records/address'
import { geolocation } from '../../outside/maps/geolocation-service'
import { findPlace } from '../../outside/maps/places'
import { FIELDS_UNKNOWN_TO_MAPS } from '../../pieces/address-field-props'
import { AddressFormState } from './address-form-state'

defineGoogleMaps()
/**
 * Shared by all tests and filled by the default saveAddress of openForm(), so it has to be emptied
 * before each test.
 */
const sent: AddressRecord[] = []

beforeEach(() => {
  simulatedFaults.heal()
  sent.length = 0
})

function openForm(options: Partial<ConstructorParameters<typeof AddressFormState>[0]> = {}) {
  // A new address reaches saveAddress as the form's own object, which setFields() changes in
  // place. The copy keeps what was sent at that moment.
  const send = async (address: AddressRecord) => void sent.push({ ...address })
  return new AddressFormState({ isForDelivery: true, saveAddress: send, ...options })
}

async function openFormWithPlace(address = '12 Benefit Street') {
  const form = openForm()
  // Sets address and mapAddress to the same street, so save() asks the map again only after a test
  // changes street_address.
  form.fillFromPlace(await findPlace({ address }))
  return form
}

test('a place from the map is saved with what the shopper adds', async () => {
  const form = await openFormWithPlace()
  // Only street_address is compared with the map's answer, so the typed zipcode doesn't start a
  // new lookup and is saved as it is.
  form.setFields({ apt: '3B', zipcode: '02999' })
  expect(await form.save()).toBe(true)
  const place = { street_number: '12', city: 'Providence', country_code: 'US', zipcode: '02999' }
  expect(sent).toEqual([expect.objectContaining({ ...place, apt: '3B' })])
  expect([form.isLocked('city'), sent[0]!.id]).toEqual([true, undefined])
})

test('only the title, the apartment and the recipient stay as typed after a change of the street', async () => {
  const form = await openFormWithPlace()
  const personal = Object.fromEntries(
    FIELDS_UNKNOWN_TO_MAPS.map(field => [field, `Typed ${field}`]),
  )
  // The text differs from the street in mapAddress, so save() looks it up and takes over the map's
  // address. The personal fields are then copied back from the typed one.
  form.setFields({ ...personal, street_address: '7 Hope St' })
  await form.save()
  const other = await openFormWithPlace('7 Hope Street')
  expect(sent).toEqual([{ ...other.address, ...personal }])
})

test('a street that the map finds in another town is saved only at the second try', async () => {
  const form = await openFormWithPlace('12 Thames Street, Newport')
  const elsewhere = await findPlace({ address: '12 Elm Street, Providence' })
  // Answers a single lookup. The first save() already puts the Providence address into both
  // address and mapAddress, so at the second the streets are equal and no lookup follows.
  vi.spyOn(geolocation(), 'geocodeAddress').mockResolvedValueOnce(elsewhere)
  form.setFields({ apt: '3B', street_address: '12 Elm Street' })
  // The city was Newport in the previous mapAddress and is Providence now, so the shopper has to
  // confirm it.
  expect(await form.save()).toBe(false)
  expect(form).toMatchObject({
    fault: expect.stringContaining('in Providence, RI'),
    address: { city: 'Providence', apt: '3B' },
  })
  expect(await form.save()).toBe(true)
})

test('a town that the map does not name can be typed', async () => {
  const place = await findPlace({ address: '12 Benefit Street' })
  // Drops the town from the place, which leaves mapAddress without a city and the field unlocked.
  const isNamed = ({ types }: { types: string[] }) => !types.includes('locality')
  const address_components = place.address_components!.filter(isNamed)
  const form = openForm()
  form.fillFromPlace({ ...place, address_components })
  expect(form.isLocked('city')).toBe(false)
  form.setFields({ city: 'Fox Point' })
  expect(await form.save()).toBe(true)
  expect(sent).toEqual([expect.objectContaining({ city: 'Fox Point', street_number: '12' })])
})

test.each([
  ['a street without a house number', 'Benefit Street', 'must contain street number'],
  ['an unknown street', '9 Nowhere Alley', 'make sure that the street and the zipcode'],
])('%s is not saved', async (_, street_address, text) => {
  const form = await openFormWithPlace()
  form.setFields({ title: 'Studio', street_address })
  expect(await form.save()).toBe(false)
  expect(form.fault).toContain(text)
  // A refused street never gets as far as replaceAddress(), so the typed title and street stay,
  // and the form doesn't go back to the search.
  expect(form).toMatchObject({ isSearching: false, address: { title: 'Studio', street_address } })
  expect(sent).toEqual([])
})

test('a late GPS position does not replace an address that was chosen meanwhile', async () => {
  let allow = () => {}
  const position = new Promise<[number, number]>(resolve => {
    // The promise runs this function at once, so allow() already resolves the position when it is
    // called below.
    allow = () => resolve([41.49, -71.31])
  })
  vi.spyOn(geolocation(), 'getLocation').mockReturnValueOnce(position)
  const form = openForm()
  // Not awaited here, because the position arrives only after allow(), and the test would wait
  // forever.
  const search = form.fillFromCurrentPosition()
  // Puts a new object into form.address. The pending search compares object identity, so it then
  // drops its own result.
  form.fillFromPlace(await findPlace({ address: '12 Benefit Street' }))
  allow()
  await search
  expect(form.address.street_address).toBe('12 Benefit Street')
})

test('an address with a house number can be saved without the map', async () => {
  simulatedFaults.set('addressSearch', POSSIBLE_FAULTS.addressSearch[1])
  const form = openForm()
  form.enterByHand()
  form.setFields({
    street_address: 'Benefit Street',
    city: 'Providence',
    state: 'RI',
    zipcode: '02903',
  })
  // The failed lookup sets isMapUnavailable, but the street has no house number. The next save()
  // skips the map and checks just the typed text, where 12A is found.
  expect(await form.save()).toBe(false)
  form.setFields({ street_address: '12A Benefit Street' })
  expect(await form.save()).toBe(true)
  expect(sent).toEqual([expect.objectContaining({ street_number: '12A', zipcode: '02903' })])
})

test('a changed street does not keep the old position on the map', async () => {
  const form = await openFormWithPlace()
  // Set only now, so that the form already holds a position that the fallback has to remove. The
  // house number is read again from the typed street, and 12 becomes 7.
  simulatedFaults.set('addressSearch', 'refused')
  form.setFields({ street_address: '7 Elm Street' })
  expect(await form.save()).toBe(true)
  const [{ street_number, place_id, location }] = sent as [AddressRecord]
  expect([street_number, place_id, location]).toEqual(['7', undefined, undefined])
})

test('an edited address stays in the form until the backend has accepted it', async () => {
  const stored = {
    id: '7',
    title: 'Home',
    city: 'Newport',
    place_id: 'p',
    full_address: 'x',
    apt: '1',
  }
  // Only the first call rejects. Later calls return undefined, which save() takes as success.
  const send = vi.fn().mockRejectedValueOnce({ result: 4, description: 'An order is on its way.' })
  const form = openForm({ addressToEdit: stored, saveAddress: send })
  form.setFields({ title: 'Studio', apt: '', recipient_name: 'Ines' })
  expect(await form.save()).toBe(false)
  expect(form).toMatchObject({
    fault: "Can't edit your address. An order is on its way.",
    address: { title: 'Studio' },
  })
  expect(await form.save()).toBe(true)
  // place_id and full_address are left out because an edit sends a fixed choice of fields. The
  // empty apt is sent on purpose, since it clears the stored one.
  expect(send).toHaveBeenLastCalledWith({
    id: '7',
    title: 'Studio',
    city: 'Newport',
    apt: '',
    recipient_name: 'Ines',
  })
  // The form works on a copy, so typing doesn't change the caller's record.
  expect(stored.title).toBe('Home')
})

test('a new place for a stored address clears its title, apartment and recipient', async () => {
  const stored = { id: '7', title: 'Office', apt: '9', recipient_name: 'Ines', street_address: 'x' }
  const form = openForm({ addressToEdit: stored })
  // Empties the address except for its id. The personal fields are then missing, and an edit sends
  // missing ones as empty texts.
  form.searchAgain()
  form.fillFromPlace(await findPlace({ address: '12 Benefit Street' }))
  await form.save()
  const emptied = { title: '', apt: '', recipient_name: '' }
  expect(sent).toEqual([expect.objectContaining({ id: '7', city: 'Providence', ...emptied })])
})
