// @vitest-environment jsdom
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import type { NativeShell } from '../../../outside/native-shell'
import { OfflineService } from './offline-service'

const network = { type: 'wifi' }
let app: OfflineService
let begunAnew: ReturnType<typeof vi.spyOn>

beforeEach(() => {
  vi.useFakeTimers()
  vi.spyOn(console, 'debug').mockImplementation(() => {})
  network.type = 'wifi'
  window.nativeShell = { network } as NativeShell
  app = new OfflineService()
  begunAnew = vi.spyOn(app, 'resetApp').mockImplementation(() => {})
  app.init()
})
afterEach(() => {
  vi.useRealTimers()
  delete window.nativeShell
})

function goes(type: 'none' | 'wifi') {
  network.type = type
  document.dispatchEvent(new Event(type === 'none' ? 'offline' : 'online'))
}

test('who loses the network goes on where she was, once it has settled', () => {
  app.markStarted()
  const heard = vi.fn()
  app.onChange(heard)
  goes('none')
  goes('none')
  expect(app.outage).toBe('offline')
  // What failed for want of a network is no fault of the system.
  app.systemIsDown()
  goes('wifi')
  goes('wifi')
  expect(app.outage).toBe('offline')
  vi.advanceTimersByTime(1000)
  expect(app.outage).toBeUndefined()
  expect(heard).toHaveBeenCalledTimes(2)
  expect(begunAnew).not.toHaveBeenCalled()
})

test('a network that comes for a moment only is none', () => {
  app.markStarted()
  goes('none')
  goes('wifi')
  goes('wifi')
  goes('none')
  vi.advanceTimersByTime(5000)
  expect(app.outage).toBe('offline')
})

test('a start that was cut off begins anew, and so does an app whose system was down', () => {
  network.type = 'none'
  vi.advanceTimersByTime(300)
  expect(app.outage).toBe('offline')
  goes('wifi')
  vi.advanceTimersByTime(1000)
  expect(begunAnew).toHaveBeenCalledOnce()

  const another = new OfflineService()
  const anew = vi.spyOn(another, 'resetApp').mockImplementation(() => {})
  another.markStarted()
  another.systemIsDown()
  expect(another.outage).toBe('systemDown')
  network.type = 'none'
  another.connectionStateCheck()
  expect(another.outage).toBe('offline')
  network.type = 'wifi'
  another.connectionStateCheck()
  expect(anew).toHaveBeenCalledOnce()
})
