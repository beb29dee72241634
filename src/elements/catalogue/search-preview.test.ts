/*
 * Checks which links `toPreviewRows` builds when the backend leaves out parameters or sends null
 * for them. The shop's URL is empty here, so the links start with the default "/shop/".
 */
import { expect, test } from 'vitest'
import { readAnswer } from '../../client/read-answer'
import type { SearchPreview } from '../../client/records/search'
import { toPreviewRows } from './search-preview'

test('a suggested search without parameters searches for its name', () => {
  expect(toPreviewRows('', { keywords: [{ name: 'Rioja' }] })).toEqual([
    { type: 'keyword', name: 'Rioja', url: '/shop/?pm-query=Rioja' },
  ])
})

// Goes through `readAnswer` with JSON text, so the nulls take the same way as in an answer.
test('properties that the store has left empty appear in no link and in no tag', () => {
  const answer = readAnswer(`{
    "keywords": [{ "name": "Rioja", "params": { "additional_properties": { "region": ["Rioja"], "varietal": null } } }],
    "products": [{ "id": "stout", "basic_category": ["beer"], "additional_properties": { "region": null } }]
  }`)
  // Matches only the listed fields, because a product row also holds a whole `ProductModel`.
  expect(toPreviewRows('', answer as SearchPreview)).toMatchObject([
    { name: 'Rioja', url: '/shop/?region=Rioja' },
    { url: '/shop/?product-id=stout', tags: [{ name: 'beer', url: '/shop/?pm-query=beer' }] },
  ])
})
