// @vitest-environment jsdom

import { expect, test, vi } from 'vitest'
import type { PublicText } from '../../tools/public-text'
import { GoogleMobileAnalytics } from './analytics-google-mobile'
import { AnalyticsManager } from './analytics-manager'

// Has to run before the other tests, because they leave their own `window.ga` behind, and this one
// needs a page that has no plug-in at first.
test('events wait until the plug-in has loaded', async () => {
  vi.useFakeTimers()
  const google = new GoogleMobileAnalytics()
  // Only the first id of a list starts a tracker.
  google.addTrackers(['A', 'B'])
  // A call without a list starts no tracker and must not fail.
  google.addTrackers()
  google.addTrackers(['C'])
  google.trackView({ title: 'Home' as PublicText, path: '/' as PublicText })
  google.trackTiming({ name: 'load', value: 90, category: 'App', label: 'start' as PublicText })
  google.purchase({ order_id: 'o1', affiliation: 'M', total_amount: 60, tax: 5, items: [] })
  // Lets 450 ms pass without the plug-in, so that the calls above have to be kept and not lost.
  await vi.advanceTimersByTimeAsync(450)

  // All fake methods write to this one list, so the comparison also checks the order of calls
  // between different methods.
  const pluginCalls: unknown[][] = []
  const names = ['startTrackerWithId', 'trackView', 'trackTiming', 'addTransaction']
  const record = (name: string) => [
    name,
    (...words: unknown[]) => pluginCalls.push([name, ...words]),
  ]
  window.ga = Object.fromEntries(names.map(record))
  await vi.advanceTimersByTimeAsync(100)
  // Ids A and C have trackers, so the single view arrives twice, but the timing and the purchase
  // once each. The plug-in takes the timing's category and value before its name.
  expect(pluginCalls).toEqual([
    ['startTrackerWithId', 'A'],
    ['startTrackerWithId', 'C'],
    ['trackView', 'Home', '/'],
    ['trackView', 'Home', '/'],
    ['trackTiming', 'App', 90, 'load', 'start'],
    ['addTransaction', 'o1', 'M', 60, 5, 'USD'],
  ])
  vi.useRealTimers()
})

test('merchants’ code can switch to the phone’s plug-in before it adds a tracker', async () => {
  const startTrackerWithId = vi.fn()
  window.ga = { startTrackerWithId } as never
  const manager = new AnalyticsManager()
  manager.switchToMobile()
  // A second switch must not start the tracker again: the test expects exactly one call, with A.
  manager.switchToMobile()
  manager.addGoogleTrackers(['A'])
  await vi.waitFor(() => expect(startTrackerWithId.mock.calls).toEqual([['A']]))
})

test('the app’s tracker and the store’s both run, and each gets the shopper’s id', async () => {
  const pluginCalls: unknown[][] = []
  const record = (name: string) => [
    name,
    (...words: unknown[]) => pluginCalls.push([name, ...words]),
  ]
  window.ga = Object.fromEntries(['startTrackerWithId', 'setUserId', 'trackEvent'].map(record))
  const google = new GoogleMobileAnalytics()
  // The store's id comes twice but may start only one tracker.
  for (const id of ['app', 'store', 'store']) google.addTrackers([id])
  google.setUserId({ id: 'june' })
  google.trackEvent({ category: 'Cart', action: 'open', label: '' as PublicText })
  // The calls may arrive later, so this retries until the list matches. Two trackers mean two
  // calls of `setUserId`, while the event is sent once.
  await vi.waitFor(() =>
    expect(pluginCalls).toEqual([
      ['startTrackerWithId', 'app'],
      ['startTrackerWithId', 'store'],
      ['setUserId', 'june'],
      ['setUserId', 'june'],
      ['trackEvent', 'Cart', 'open', ''],
    ]),
  )
})
