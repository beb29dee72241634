// @vitest-environment jsdom
import '../../../../stand-ins/post-message'
import { expect, test, vi } from 'vitest'
import { MessagesFromStore } from './messages-from-store'
import { pushActions } from './push-actions'

// No dialog is closed here, so `shown()` counts all messages shown so far.
test('each store’s message shows once, and not soon after another message', () => {
  const clock = vi.spyOn(Date, 'now')
  const messages = new MessagesFromStore()
  const shown = () => document.querySelectorAll('[role="alertdialog"]').length
  const enterStore = (id: string, at: number) => {
    clock.mockReturnValue(at)
    messages.showWelcomeMessage({ id, app_notification: { id: `of ${id}`, title: 'Harvest week' } })
    return shown()
  }
  expect(enterStore('providence', 0)).toBe(1)
  // Only 5 seconds after Providence, within the pause of 10, so nothing is added.
  expect(enterStore('newport', 5_000)).toBe(1)
  expect(enterStore('westerly', 20_000)).toBe(2)
  // Long after the last message, but Providence's welcome was already seen.
  expect(enterStore('providence', 60_000)).toBe(2)

  // After a tap on a notification, no store shows its message for a while.
  pushActions().actionToFunction({ callback: 'push.noAction' }, {}, 'appNotification')()
  // The tap happened at 60,000, so 65,000 lies within its 20 seconds without welcomes and 90,000
  // after them.
  expect(enterStore('bristol', 65_000)).toBe(2)
  expect(enterStore('warren', 90_000)).toBe(3)
})
