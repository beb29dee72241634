// @vitest-environment jsdom
import { expect, test } from 'vitest'
import { addUrlToHistory } from './opened-item'

test('the URL holds the last club and the last event that were opened', () => {
  history.replaceState(null, '', '/wines')
  addUrlToHistory('m1', 'club_id', 7)
  expect(location.href).toBe(`${location.origin}/wines?club-id=7`)
  expect(history.state).toEqual({ pm_club_id: 7, pm_merchant_id: 'm1' })

  addUrlToHistory('m1', 'event_id', 1)
  // The second event's id replaces the first one's, 1 becoming 2 in place, while the other
  // parameter, `club-id=7`, stays as it is.
  addUrlToHistory('m1', 'event_id', 2)
  expect(location.href).toBe(`${location.origin}/wines?club-id=7&event-id=2`)
})
