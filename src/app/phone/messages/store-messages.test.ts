// @vitest-environment jsdom
import '../../../../stand-ins/own-messages'
import { expect, test, vi } from 'vitest'
import { pushActions } from './push-actions'
import { StoreMessages } from './store-messages'

test('a store speaks once to whoever comes and comes back, and not over another one', () => {
  const clock = vi.spyOn(Date, 'now')
  const messages = new StoreMessages()
  const shown = () => document.querySelectorAll('[role="alertdialog"]').length
  const come = (id: string, at: number) => {
    clock.mockReturnValue(at)
    messages.showWelcomeMessage({ id, app_notification: { id: `of ${id}`, title: 'Harvest week' } })
    return shown()
  }
  expect(come('providence', 0)).toBe(1)
  expect(come('newport', 5_000)).toBe(1)
  expect(come('westerly', 20_000)).toBe(2)
  expect(come('providence', 60_000)).toBe(2)

  // Whoever comes to a store by a notification has read enough; later she hears of the next one.
  pushActions().actionToFunction({ callback: 'push.noAction' }, {}, 'appNotification')()
  expect(come('bristol', 65_000)).toBe(2)
  expect(come('warren', 90_000)).toBe(3)
})
