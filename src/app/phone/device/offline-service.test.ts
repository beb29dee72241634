// @vitest-environment jsdom
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import type { NativeShell } from '../../../outside/native-shell'
import { OfflineService } from './offline-service'

const network = { type: 'wifi' }
let service: OfflineService
let resetApp: ReturnType<typeof vi.spyOn>

beforeEach(() => {
  vi.useFakeTimers()
  vi.spyOn(console, 'debug').mockImplementation(() => {})
  // The shell holds this same object, so a later change of `type` is what the service reads. It is
  // put back because all tests share it.
  network.type = 'wifi'
  window.nativeShell = { network } as NativeShell
  service = new OfflineService()
  // The real method would call `location.reload()`; the spy only counts.
  resetApp = vi.spyOn(service, 'resetApp').mockImplementation(() => {})
  // Comes after the fake timers, because `init()` already plans its first check, 300 ms ahead.
  service.init()
})
afterEach(() => {
  vi.useRealTimers()
  delete window.nativeShell
})

/**
 * Sets the type before the event, as a real phone would have both changed when the listeners run.
 */
function changeNetwork(type: 'none' | 'wifi') {
  network.type = type
  document.dispatchEvent(new Event(type === 'none' ? 'offline' : 'online'))
}

test('after a lost connection the app goes on where it was, once the network is stable', () => {
  service.markStarted()
  const listener = vi.fn()
  service.onChange(listener)
  changeNetwork('none')
  changeNetwork('none')
  expect(service.outage).toBe('offline')
  // Without a network a failed request doesn't mean that the system is down.
  service.systemIsDown()
  changeNetwork('wifi')
  changeNetwork('wifi')
  expect(service.outage).toBe('offline')
  // The second "online" cancelled the first one's timer, so the full second counts from there.
  vi.advanceTimersByTime(1000)
  expect(service.outage).toBeUndefined()
  // One call for the loss and one for the return: the repeated "offline" and `systemIsDown()` find
  // the service offline already and notify nobody.
  expect(listener).toHaveBeenCalledTimes(2)
  expect(resetApp).not.toHaveBeenCalled()
})

test('a connection that lasts only a moment doesn’t count', () => {
  service.markStarted()
  changeNetwork('none')
  changeNetwork('wifi')
  changeNetwork('wifi')
  changeNetwork('none')
  vi.advanceTimersByTime(5000)
  expect(service.outage).toBe('offline')
})

test('the app reloads if its start was interrupted or the system was down', () => {
  network.type = 'none'
  // No event is sent here: the check that `init()` planned finds the missing network.
  vi.advanceTimersByTime(300)
  expect(service.outage).toBe('offline')
  changeNetwork('wifi')
  vi.advanceTimersByTime(1000)
  expect(resetApp).toHaveBeenCalledOnce()

  const another = new OfflineService()
  const resetAnother = vi.spyOn(another, 'resetApp').mockImplementation(() => {})
  another.markStarted()
  another.systemIsDown()
  expect(another.outage).toBe('systemDown')
  network.type = 'none'
  // This service had no `init()`, so the test runs the checks by hand. `isDown` outlasts the
  // outage, which is why it reloads although it was started.
  another.connectionStateCheck()
  expect(another.outage).toBe('offline')
  network.type = 'wifi'
  another.connectionStateCheck()
  expect(resetAnother).toHaveBeenCalledOnce()
})
