// @vitest-environment jsdom
import { expect, test } from 'vitest'
import { type NavPathEntry, translate } from '../bridge/store-site-url'
import { createMemoryHistory } from '../view/route-history'
import { Router } from '../view/router'
import {
  parseSearchJson,
  readBreadcrumbs,
  StoreFrontNavigationService,
  type StoreFrontScreens,
} from './navigation'
import { breadcrumbsAfterFilterChange } from './search-page'

/**
 * Starts a router at the given route, with the store front's URLs but no views, so the tests see
 * only parameters and breadcrumbs.
 */
async function openStoreFront(route = '/widget/7/containers') {
  const router = new Router<StoreFrontScreens>(
    {
      widget: { url: '/widget/:merchant_id' },
      'widget.search': { url: '/search?query_params&query&nav_path&style' },
      'widget.containers': { url: '/containers?nav_path&style' },
      'widget.product': { url: '/product/:product_id?nav_path&option_id&style' },
    },
    { fallback: route },
  )
  await router.start(createMemoryHistory())
  // The cast lets one helper read nav_path and style on each screen, as they have the same names
  // there.
  const getParams = () => router.current?.params as StoreFrontScreens['widget.search']
  const getTitles = () => readBreadcrumbs(getParams().nav_path).map(({ title }) => title)
  return {
    router: router,
    getParams,
    getTitles,
    navigation: new StoreFrontNavigationService(router),
  }
}

test('a breadcrumb leads back to its page, with the breadcrumbs before it', async () => {
  const { navigation, getTitles, getParams } = await openStoreFront()
  // The second visit to Reds finds its id among the breadcrumbs, so the path is cut after it and
  // nothing is added: Cellar, Reds.
  await navigation.navigateToContainer({ id: 'cellar', title: 'Cellar' })
  await navigation.navigateToContainer({ id: 'reds', title: 'Reds', query: { tags: ['new'] } })
  await navigation.navigateToContainer({ id: 'reds', title: 'Reds' })
  expect(getTitles()).toEqual(['Cellar', 'Reds'])
  const path = readBreadcrumbs(getParams().nav_path)
  // Spain has no id here; toSearchUrlParams gives it its title as id, which is how goToPath finds
  // it below.
  await navigation.navigateToSearch({ text: 'rioja' }, 'rioja', [
    ...path,
    { title: 'Spain', query: { text: 'rioja' } },
  ])
  await navigation.navigateToProduct('12')
  expect(getTitles()).toEqual(['Cellar', 'Reds', 'Spain'])

  await navigation.goToPath({ id: 'Spain', title: 'Spain', query: { text: 'rioja' } })
  expect(parseSearchJson(getParams().query_params)).toEqual({ text: 'rioja' })
  // Reds has a query as well, but its type is container, so it opens as a container page and Spain
  // is cut off.
  await navigation.goToPath(path[1]!)
  expect(getTitles()).toEqual(['Cellar', 'Reds'])
  // The home page is opened without nav_path, so no breadcrumbs remain.
  await navigation.goBackHome()
  expect(getTitles()).toEqual([])
})

test('a page that a link on the merchant’s site has opened gets a breadcrumb', async () => {
  const route = translate('7', 'https://shop.example/?container-id=reds&title=Red+wine')
  const { navigation, router, getTitles, getParams } = await openStoreFront(route)
  // A product page takes over the breadcrumbs of the page before it, so the first one must already
  // stem from the link.
  await navigation.navigateToProduct('12')
  await navigation.goToPath(readBreadcrumbs(getParams().nav_path)[0]!)
  expect(router.current?.name).toBe('widget.containers')
  expect(getTitles()).toEqual(['Red wine'])
})

// Parameters whose names begin with merchant_id are dropped from the search, so store 8 disappears
// and only the text is left.
test('a link that was made for another store searches in the store on the page', async () => {
  const { getParams } = await openStoreFront(
    `/widget/7/search?query_params=${encodeURIComponent('{"merchant_ids":["8"],"text":"rioja"}')}`,
  )
  expect(parseSearchJson(getParams().query_params)).toEqual({ text: 'rioja' })
})

// Neither call passes a layout or a store: the service copies the style from the current route,
// and store 7 has to stay in the parameters by itself.
test('the next pages keep the shopper’s choice of tiles or rows', async () => {
  const { navigation, router, getParams } = await openStoreFront('/widget/7/search?style=list')
  await navigation.navigateToProduct('12')
  await navigation.exploreAll()
  expect(getParams().style).toBe('list')
  expect(router.current?.params.merchant_id).toBe('7')
})

// The cases are a percent sign that starts no valid escape, entries that aren't objects, JSON that
// isn't an array, text that isn't JSON, and no text.
test.each([
  ['[{"title":"100% agave"}]', ['100% agave']],
  ['[null, 7, {"title":"Reds"}]', ['Reds']],
  ['{"title":"Reds"}', []],
  ['Reds', []],
  [undefined, []],
])('of the breadcrumbs %s, only the readable ones are used', (text, titles) => {
  expect(readBreadcrumbs(text).map(({ title }) => title)).toEqual(titles)
})

/**
 * Only France is marked as a filter, which decides what clearing all filters takes away.
 */
const wine = { id: 'Wine', title: 'Wine' }
const france = { id: 'France', title: 'France', filter: true }

// Each case has a name, the breadcrumbs before the change, the change, and the titles expected
// after it. Clearing starts with the filter in front, so cutting off the end of the path wouldn't
// pass.
test.each<[string, NavPathEntry[], Parameters<typeof breadcrumbsAfterFilterChange>[2], string[]]>([
  ['an added filter', [wine], { type: 'filter-added', ...france }, ['Wine', 'France']],
  [
    'the same filter again',
    [wine, france],
    { type: 'filter-added', ...france },
    ['Wine', 'France'],
  ],
  ['a removed filter', [wine, france], { type: 'filter-removed', id: 'France' }, ['Wine']],
  ['clearing all filters', [france, wine], { type: 'filter-cleared' }, ['Wine']],
  ['another sort order', [wine, france], undefined, ['Wine', 'France']],
])('the breadcrumbs after %s', (_, path, change, titles) => {
  expect(breadcrumbsAfterFilterChange(path, {}, change).map(({ title }) => title)).toEqual(titles)
})
