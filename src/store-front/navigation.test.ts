// @vitest-environment jsdom
import { expect, test } from 'vitest'
import { type NavPathEntry, translate } from '../bridge/store-site-url'
import { memoryAddress } from '../view/route-address'
import { States } from '../view/states'
import {
  readPath,
  readQuery,
  StoreFrontNavigationService,
  type StoreFrontStates,
} from './navigation'
import { changedPath } from './search-page'

async function open(route = '/widget/7/containers') {
  const states = new States<StoreFrontStates>(
    {
      widget: { url: '/widget/:merchant_id' },
      'widget.search': { url: '/search?query_params&query&nav_path&style' },
      'widget.containers': { url: '/containers?nav_path&style' },
      'widget.product': { url: '/product/:product_id?nav_path&option_id&style' },
    },
    { fallback: route },
  )
  await states.start(memoryAddress())
  const params = () => states.current?.params as StoreFrontStates['widget.search']
  const way = () => readPath(params().nav_path).map(({ title }) => title)
  return { states, params, way, navigation: new StoreFrontNavigationService(states) }
}

test('each step of the way leads back to itself, and keeps what lies before it', async () => {
  const { navigation, way, params } = await open()
  await navigation.navigateToContainer({ id: 'cellar', title: 'Cellar' })
  await navigation.navigateToContainer({ id: 'reds', title: 'Reds', query: { tags: ['new'] } })
  await navigation.navigateToContainer({ id: 'reds', title: 'Reds' })
  expect(way()).toEqual(['Cellar', 'Reds'])
  const path = readPath(params().nav_path)
  await navigation.navigateToSearch({ text: 'rioja' }, 'rioja', [
    ...path,
    { title: 'Spain', query: { text: 'rioja' } },
  ])
  await navigation.navigateToProduct('12')
  expect(way()).toEqual(['Cellar', 'Reds', 'Spain'])

  await navigation.goToPath({ id: 'Spain', title: 'Spain', query: { text: 'rioja' } })
  expect(readQuery(params().query_params)).toEqual({ text: 'rioja' })
  await navigation.goToPath(path[1]!)
  expect(way()).toEqual(['Cellar', 'Reds'])
  await navigation.goBackHome()
  expect(way()).toEqual([])
})

test('the container that a merchant’s page has linked to can be gone back to', async () => {
  const route = translate('7', 'https://shop.example/?container-id=reds&title=Red+wine')
  const { navigation, states, way, params } = await open(route)
  await navigation.navigateToProduct('12')
  await navigation.goToPath(readPath(params().nav_path)[0]!)
  expect(states.current?.name).toBe('widget.containers')
  expect(way()).toEqual(['Red wine'])
})

test('a link to another store’s products finds this one’s', async () => {
  const { params } = await open(
    `/widget/7/search?query_params=${encodeURIComponent('{"merchant_ids":["8"],"text":"rioja"}')}`,
  )
  expect(readQuery(params().query_params)).toEqual({ text: 'rioja' })
})

test('a shopper who wants rows has them on every further page', async () => {
  const { navigation, states, params } = await open('/widget/7/search?style=list')
  await navigation.navigateToProduct('12')
  await navigation.exploreAll()
  expect(params().style).toBe('list')
  expect(states.current?.params.merchant_id).toBe('7')
})

test.each([
  ['[{"title":"100% agave"}]', ['100% agave']],
  ['[null, 7, {"title":"Reds"}]', ['Reds']],
  ['{"title":"Reds"}', []],
  ['Reds', []],
  [undefined, []],
])('the way %s makes sense as far as it can', (text, titles) => {
  expect(readPath(text).map(({ title }) => title)).toEqual(titles)
})

const wine = { id: 'Wine', title: 'Wine' }
const france = { id: 'France', title: 'France', filter: true }

test.each<[string, NavPathEntry[], Parameters<typeof changedPath>[2], string[]]>([
  ['a filter', [wine], { type: 'filter-added', ...france }, ['Wine', 'France']],
  ['the same again', [wine, france], { type: 'filter-added', ...france }, ['Wine', 'France']],
  ['one taken back', [wine, france], { type: 'filter-removed', id: 'France' }, ['Wine']],
  ['none at all', [france, wine], { type: 'filter-cleared' }, ['Wine']],
  ['another order', [wine, france], undefined, ['Wine', 'France']],
])('the way after %s', (_, path, change, titles) => {
  expect(changedPath(path, {}, change).map(({ title }) => title)).toEqual(titles)
})
