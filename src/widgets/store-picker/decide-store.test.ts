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
  ['the chosen store', BOTH, A, '', A, true],
  ['a link to a product of store B', BOTH, A, `#/widget/${B.id}/wine`, A, false],
  ['a link that names store B', BOTH, A, `?merchant-id=${B.id}&x`, B, false],
  ['a link that names the chosen store', BOTH, A, `?merchant-id=${A.id}`, A, true],
  ['a link that names a closed store', BOTH, A, `?merchant-id=${C.id}`, A, true],
  ['a chosen store that has closed since', BOTH, C, '', undefined, false],
  ['a site with one store', [A], undefined, '', A, false],
  ['no chosen store yet', BOTH, undefined, '', undefined, false],
])('%s', (_what, stores, chosen, address, store, isAlreadyShown) => {
  expect(decideStore(stores, chosen?.id, shop + address)).toEqual({ store, isAlreadyShown })
})

test('the address for another store has that store’s id in all places', () => {
  const address = `${shop}?merchant-id=${A.id}#/widget/${A.id.toUpperCase()}/wine`
  expect(addressForStore(B.id, BOTH, address)).toBe(
    `${shop}?merchant-id=${B.id}#/widget/${B.id}/wine`,
  )
  expect(addressForStore(B.id, [], address)).toBe(address)
})

test('the address for another store names no event of the old one', () => {
  const link = (store: MerchantRecord) => `${shop}?event-id=tasting&merchant-id=${store.id}`
  expect(addressForStore(B.id, BOTH, link(A))).toBe(`${shop}?merchant-id=${B.id}`)
  expect(addressForStore(B.id, BOTH, link(B))).toBe(link(B))
})

test.each([
  ['', `?merchant-id=${B.id}`],
  ['?page=2#/wine#red', `?page=2&merchant-id=${B.id}#/wine#red`],
  [`?merchant-id=${C.id}&page=2`, `?merchant-id=${B.id}&page=2`],
])('in a browser without storage, the address “%s” becomes “%s”', (address, link) => {
  expect(addressNamingStore(B.id, shop + address)).toBe(shop + link)
})
