/*
 * Checks the search and breadcrumbs that `toMenuChoice` builds for a whole category and for one of
 * its kinds.
 */
import { expect, test } from 'vitest'
import { toMenuChoice } from './menu-choice'

test('a search for red wine doesn’t also ask for all wine', () => {
  const wine = { title: 'Wine', views: ['wine'], basic_categories: ['red'] }
  const whole = { title: 'Wine', query: { views: ['wine'] } }
  expect(toMenuChoice('1', wine)).toEqual({
    merchant_id: '1',
    query: { views: ['wine'] },
    query_path: [whole],
  })
  // With a kind, the category's `views` stay in the first breadcrumb alone.
  expect(toMenuChoice('1', wine, 'red')).toEqual({
    merchant_id: '1',
    query: { basic_category: ['red'] },
    query_path: [whole, { title: 'red', query: { basic_category: ['red'] } }],
  })
})
