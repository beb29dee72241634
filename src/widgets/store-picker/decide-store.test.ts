/*
 * Checks how a page's store follows from the site's stores, the shopper's choice and the URL, and
 * how that URL is rewritten for another store. The functions get the address as an argument, so
 * the tests need no browser page.
 */
import { expect, test } from 'vitest'
import type { MerchantRecord } from '../../client/records/merchant'
import { decideStore, pageUrlForStore, pageUrlWithStoreParam } from './decide-store'

/**
 * The ids are long because the code searches the whole address for them: a bare "a" would also
 * match in "shop.example".
 */
const [A, B, CLOSED] = ['a', 'b', 'c'].map(letter => ({ id: letter.repeat(24) })) as [
  MerchantRecord,
  MerchantRecord,
  MerchantRecord,
]
const A_AND_B = [A, B]
const SHOP_URL = 'https://shop.example/'

// A product link to B keeps store A but gives false, since B's id is in the address. C isn't among
// the stores, so its id has no effect.
test.each([
  ['the chosen store', A_AND_B, A, '', A, true],
  ['a link to a product of store B', A_AND_B, A, `#/widget/${B.id}/wine`, A, false],
  ['a link that names store B', A_AND_B, A, `?merchant-id=${B.id}&x`, B, false],
  ['a link that names the chosen store', A_AND_B, A, `?merchant-id=${A.id}`, A, true],
  ['a link that names a closed store', A_AND_B, A, `?merchant-id=${CLOSED.id}`, A, true],
  ['a chosen store that has closed since', A_AND_B, CLOSED, '', undefined, false],
  ['a site with one store', [A], undefined, '', A, false],
  ['no chosen store yet', A_AND_B, undefined, '', undefined, false],
])('the store of a page: %s', (_what, stores, chosen, address, store, isPageForStore) => {
  expect(decideStore(stores, chosen?.id, SHOP_URL + address)).toEqual({
    store,
    isPageForStore,
  })
})

test('the URL for another store has that store’s id in all places', () => {
  const address = `${SHOP_URL}?merchant-id=${A.id}#/widget/${A.id.toUpperCase()}/wine`
  expect(pageUrlForStore(B.id, A_AND_B, address)).toBe(
    `${SHOP_URL}?merchant-id=${B.id}#/widget/${B.id}/wine`,
  )
  // Without stores the pattern would be empty and match at every position, so the address must
  // come back as it was.
  expect(pageUrlForStore(B.id, [], address)).toBe(address)
})

test('after a change of the store, the URL names no event of the old store', () => {
  const link = (store: MerchantRecord) => `${SHOP_URL}?event-id=tasting&merchant-id=${store.id}`
  expect(pageUrlForStore(B.id, A_AND_B, link(A))).toBe(`${SHOP_URL}?merchant-id=${B.id}`)
  // Replacing B's id by itself changes nothing, so the event stays.
  expect(pageUrlForStore(B.id, A_AND_B, link(B))).toBe(link(B))
})

test.each([
  ['', `?merchant-id=${B.id}`],
  ['?page=2#/wine#red', `?page=2&merchant-id=${B.id}#/wine#red`],
  [`?merchant-id=${CLOSED.id}&page=2`, `?merchant-id=${B.id}&page=2`],
])('in a browser without storage, the URL “%s” becomes “%s”', (address, link) => {
  expect(pageUrlWithStoreParam(B.id, SHOP_URL + address)).toBe(SHOP_URL + link)
})
