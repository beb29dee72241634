// @vitest-environment jsdom
import { expect, test } from 'vitest'
import { findLinkedEvent } from './linked-event'

test.each([
  [
    '?event-id=12%25&merchant-id=b',
    ['a', 'b'],
    { id: '12%', merchantId: 'b', isStoreGuessed: false },
  ],
  ['?event-id=12', ['a', 'b'], { id: '12', merchantId: 'a', isStoreGuessed: true }],
  // Anybody can write a link: the page must not sell for a store that isn't the site's.
  ['?event-id=12&merchant-id=x', ['a', 'b'], { id: '12', merchantId: 'a', isStoreGuessed: true }],
  ['?event-id=12&merchant-id=x', ['a'], { id: '12', merchantId: 'a', isStoreGuessed: false }],
  ['?merchant-id=b', ['a', 'b'], undefined],
])(
  'a link with %s to a page of store a, on a site with the stores %j, opens the event %j',
  (address, stores, event) => {
    history.replaceState(null, '', `/${address}`)
    expect(findLinkedEvent('a', stores)).toEqual(event)
  },
)
