// @vitest-environment jsdom
import { expect, test, vi } from 'vitest'
import { GoogleMobileAnalytics } from './analytics-google-mobile'

test('events that occur before the plug-in has loaded are sent afterwards, in order', async () => {
  vi.useFakeTimers()
  const google = new GoogleMobileAnalytics()
  google.addTrackers(['A', 'B'])
  google.addTrackers()
  google.addTrackers(['C'])
  google.trackView({ title: 'Home', path: '/' })
  google.trackTiming({ name: 'load', value: 90, category: 'App', label: 'start' })
  google.purchase({ order_id: 'o1', affiliation: 'M', total_amount: 60, tax: 5, items: [] })
  await vi.advanceTimersByTimeAsync(450)

  const told: unknown[][] = []
  const names = ['startTrackerWithId', 'trackView', 'trackTiming', 'addTransaction']
  const record = (name: string) => [name, (...words: unknown[]) => told.push([name, ...words])]
  window.ga = Object.fromEntries(names.map(record))
  await vi.advanceTimersByTimeAsync(100)
  expect(told).toEqual([
    ['startTrackerWithId', 'A'],
    ['startTrackerWithId', 'C'],
    ['trackView', 'Home', '/'],
    ['trackView', 'Home', '/'],
    ['trackTiming', 'App', 90, 'load', 'start'],
    ['addTransaction', 'o1', 'M', 60, 5, 'USD'],
  ])
  vi.useRealTimers()
})
