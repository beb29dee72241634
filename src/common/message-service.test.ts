// @vitest-environment jsdom
import { expect, test, vi } from 'vitest'
import { tracker } from '../bridge/analytics/analytics-dispatcher'
import type { MessageAction } from '../client/records/merchant'
import { MessageService, messages } from './message-service'
import { showWidgetNotification } from './store-notification'

/**
 * Nothing here resets these spies, and the first test compares the complete list of exceptions. A
 * test that reports an error must therefore come after it.
 */
const trackException = vi.spyOn(tracker(), 'trackException').mockReturnValue()
const trackEvent = vi.spyOn(tracker(), 'trackEvent').mockReturnValue()

const buttons = () => [...document.querySelectorAll<HTMLElement>('.pm-popup-buttons button')]
/**
 * If no button has this text, nothing is clicked and nothing fails here: the test then hangs at
 * the promise that waits for the tap.
 */
const tap = (text: string) =>
  buttons()
    .find(button => button.textContent === text)
    ?.click()

test('every error is reported to analytics, even if the same one already shows', async () => {
  const firstError = messages().error('Sold out', '', 10)
  // The same text is already on the screen, so no second toast opens and the result is undefined.
  // The report still arrives, because `failure` calls the tracker before it opens the toast.
  expect(messages().failure({ result: 8, description: 'Sold out' })).toBeUndefined()
  await vi.waitFor(() => expect(firstError?.isOpen).toBe(false))
  expect(trackException.mock.calls).toEqual([['Sold out'], ['Refused: 8']])
})

test('the last error can be closed', () => {
  const error = messages().error('Please add your address')
  messages().closeLastError()
  expect(error?.isOpen).toBe(false)
})

test('a phone’s own dialogs replace the pop-ups', async () => {
  // A service of its own, because `initWith` would otherwise replace the dialogs of the shared
  // `messages()` for later tests.
  const service = new MessageService()
  // An empty list of buttons counts as none, so the pop-up falls back to "No" and "Yes".
  const answer = service.confirm('Sure?', 'Exit', undefined, [])
  tap('Yes')
  expect(await answer).toBe(true)

  const phone = { alert: vi.fn(), info: vi.fn(), confirm: vi.fn(async () => false) }
  service.initWith(phone)
  expect(await service.confirm('Sure?', 'Exit')).toBe(false)
  expect(phone.confirm).toHaveBeenCalledWith('Sure?', 'Exit')
  // This question goes to our own pop-up even after `initWith`, which is why its buttons can be
  // found in the document.
  const permission = service.pushNotificationPermission('May we?')
  // jsdom loads no style sheets, and the pop-up waits for its own.
  await vi.waitFor(() => document.head.querySelector('link')!.dispatchEvent(new Event('load')))
  await vi.waitFor(() => expect(buttons()).toHaveLength(2))
  tap('No')
  expect(await permission).toBe(false)
})

test('the buttons of a store’s notification run its actions', async () => {
  const performAction = vi.fn()
  // Only the part after the dot names the action: "push.useCoupon" runs `useCoupon`.
  const useIt = { title: 'Use it', callback: 'push.useCoupon', params: { coupon_name: 'FALL' } }
  // A push can contain invalid buttons.
  const notification = {
    id: 'tasting',
    title: 'Tasting',
    actions: [null, useIt, {}] as MessageAction[],
  }
  const notificationClosed = showWidgetNotification(notification, performAction)
  // `null` and `{}` have no title and are dropped, which leaves "Use it" and the "Close" button.
  expect(buttons()).toHaveLength(2)
  tap('Use it')
  await notificationClosed
  expect(performAction).toHaveBeenCalledWith('useCoupon', { coupon_name: 'FALL' }, 'Notifications')

  // The notification closes even if the action never ends.
  performAction.mockReturnValue(new Promise(() => {}))
  const closedWithoutWaiting = showWidgetNotification(notification, performAction)
  tap('Use it')
  await closedWithoutWaiting

  const closed = showWidgetNotification(notification)
  expect(buttons()).toHaveLength(1)
  tap('Close')
  await closed
  expect(trackEvent).toHaveBeenCalledWith('Push', 'appNotification.closed', 'tasting')
})
