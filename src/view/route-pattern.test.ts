/*
 * Checks how parameters become a route and are read back from one. The first table compares the
 * written address exactly and then reads it again, and the second reads addresses that a route
 * pattern wouldn't write itself. Both use the same joined pattern.
 */
import { expect, test } from 'vitest'
import { type Params, RoutePattern } from './route-pattern'

/**
 * The title has a "&", which also separates query parameters, and a "%" that begins no valid
 * escape.
 */
const club = { title: 'Reds & Whites, 50% off', plans: [{ id: 1 }] }
const productPattern = new RoutePattern(['/widget/:store?style', '/product/:id?option&club:json'], {
  style: 'tile',
})

test.each<[what: string, params: Params, address: string]>([
  [
    'defaults and missing parameters are left out',
    { store: 's1', id: '7', style: 'tile', option: null },
    '/widget/s1/product/7',
  ],
  [
    'texts are encoded',
    { store: 's1', id: 'a/b c?', option: '1&2' },
    '/widget/s1/product/a%2Fb%20c%3F?option=1%262',
  ],
  [
    'records are written as JSON',
    { store: 's1', id: '7', club },
    `/widget/s1/product/7?club=${encodeURIComponent(JSON.stringify(club))}`,
  ],
])('%s', (_, params, address) => {
  expect(productPattern.toRoute(params)).toBe(address)
  // The route leaves out defaults and nulls, so `params` only has to contain what was read. If
  // nothing was read, the field `not` makes this fail.
  expect(params).toMatchObject(productPattern.readParams(address) ?? { not: 'read' })
})

test.each<[what: string, address: string, params: Params | undefined]>([
  [
    'JSON with unencoded special characters',
    `/widget/s1/product/7?club=${JSON.stringify(club)}&option=5`,
    { store: 's1', id: '7', club, option: '5' },
  ],
  [
    'JSON that a browser has encoded only in part',
    '/widget/s1/product/7?club={%22title%22:%22100%%22}',
    { store: 's1', id: '7', club: { title: '100%' } },
  ],
  ['invalid JSON', '/widget/s1/product/7?club=%7B', { store: 's1', id: '7', club: undefined }],
  [
    'an address with unknown parameters',
    '/widget/s1/product/7?utm=x&style=list',
    { store: 's1', id: '7', style: 'list' },
  ],
  [
    'a text that is encoded only in part',
    '/widget/s1/product/7?option=12%abv%20dry',
    { store: 's1', id: '7', option: '12%abv dry' },
  ],
  ['an empty part', '/widget//product/7', { id: '7' }],
  ['another address', '/widget/s1/products/7', undefined],
  ['a longer address', '/widget/s1/product/7/reviews', undefined],
  ['no address', '', undefined],
])('reads %s', (_, address, params) => {
  // `toEqual` treats a missing field like an undefined one, so invalid JSON may give either.
  expect(productPattern.readParams(address)).toEqual(params)
})

test('the pattern "/" fits an empty route', () => {
  // Both "/" and "" split into one empty part, so length and text agree.
  expect(new RoutePattern(['/'], {}).readParams('')).toEqual({})
})

test('joined patterns have no double slash between them', () => {
  expect(new RoutePattern(['/', '/views'], {}).toRoute({})).toBe('/views')
})
