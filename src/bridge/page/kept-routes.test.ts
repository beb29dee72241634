// @vitest-environment jsdom
import { expect, test } from 'vitest'
import { addUrl } from './kept-routes'

test('a new screen’s entry keeps the fields of the site’s router, with the screen’s URL where that has the old one', () => {
  const { origin } = location
  const tree = ['shop', { list: 2 }]
  // None of these fields is copied: `addUrl` skips `stateId` and names that start with `pm_`.
  const own = { pm_top: 7, pm_routes: '#/widget/5', stateId: 3 }
  // This router leaves out the folder in which the site is.
  const urls = { current: '/shop?a=1', url: `${origin}/site/shop`, back: '/', title: 'Bread/wine' }
  history.replaceState({ ...urls, tree, ...own }, '', '/site/shop?a=1')
  // The new page URL ends with `/shop`, so `/shop?a=1` becomes `/shop?product-id=7#top`. It
  // doesn't end with `/` or `Bread/wine`, so those values stay, although they have a slash.
  addUrl('#/widget/5/product/7', `${origin}/site/shop?product-id=7#top`)
  expect(location.search).toBe('?product-id=7')
  expect(history.state).toEqual({
    current: '/shop?product-id=7#top',
    url: `${origin}/site/shop?product-id=7#top`,
    back: '/',
    title: 'Bread/wine',
    tree,
    pm_routes: '#/widget/5/product/7',
    pmSite: expect.any(Array),
  })
})
