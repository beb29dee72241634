import { expect, test } from 'vitest'
import { toMenuChoice } from './menu-choice'

test('the search for red wine doesn’t name the whole category', () => {
  const wine = { title: 'Wine', views: ['wine'], basic_categories: ['red'] }
  const whole = { title: 'Wine', query: { views: ['wine'] } }
  expect(toMenuChoice('1', wine)).toEqual({
    merchant_id: '1',
    query: { views: ['wine'] },
    query_path: [whole],
  })
  expect(toMenuChoice('1', wine, 'red')).toEqual({
    merchant_id: '1',
    query: { basic_category: ['red'] },
    query_path: [whole, { title: 'red', query: { basic_category: ['red'] } }],
  })
})
