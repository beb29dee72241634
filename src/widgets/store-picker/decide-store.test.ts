import { expect, test } from 'vitest'
import type { MerchantRecord } from '../../client/records/merchant'
import { addressForStore, addressNamingStore, decideStore } from './decide-store'

const [A, B, C] = ['a', 'b', 'c'].map(letter => ({ id: letter.repeat(24) })) as [
  MerchantRecord,
  MerchantRecord,
  MerchantRecord,
]
const BOTH = [A, B]
const shop = 'https://shop.example/'

test.each([
  ['what she has chosen', BOTH, A, '', A, true],
  ['a link to B’s bottles, at her own store', BOTH, A, `#/widget/${B.id}/wine`, A, false],
  ['a link that names B', BOTH, A, `?merchant-id=${B.id}&x`, B, false],
  ['a link that names her own store', BOTH, A, `?merchant-id=${A.id}`, A, true],
  ['a link that names a closed store', BOTH, A, `?merchant-id=${C.id}`, A, true],
  ['a store that has closed since', BOTH, C, '', undefined, false],
  ['a site with one store', [A], undefined, '', A, false],
  ['nobody’s choice yet', BOTH, undefined, '', undefined, false],
])('%s', (_what, stores, chosen, address, store, isAlreadyShown) => {
  expect(decideStore(stores, chosen?.id, shop + address)).toEqual({ store, isAlreadyShown })
})

test('an address changes its store wherever it names one', () => {
  const address = `${shop}?merchant-id=${A.id}#/widget/${A.id.toUpperCase()}/wine`
  expect(addressForStore(B.id, BOTH, address)).toBe(
    `${shop}?merchant-id=${B.id}#/widget/${B.id}/wine`,
  )
  expect(addressForStore(B.id, [], address)).toBe(address)
})

test('no store sells the tickets of the one before', () => {
  const link = (store: MerchantRecord) => `${shop}?event-id=tasting&merchant-id=${store.id}`
  expect(addressForStore(B.id, BOTH, link(A))).toBe(`${shop}?merchant-id=${B.id}`)
  expect(addressForStore(B.id, BOTH, link(B))).toBe(link(B))
})

test.each([
  ['', `?merchant-id=${B.id}`],
  ['?page=2#/wine#red', `?page=2&merchant-id=${B.id}#/wine#red`],
  [`?merchant-id=${C.id}&page=2`, `?merchant-id=${B.id}&page=2`],
])('where nothing is kept, the address “%s” becomes “%s”', (address, link) => {
  expect(addressNamingStore(B.id, shop + address)).toBe(shop + link)
})
