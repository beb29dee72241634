// @vitest-environment jsdom
import '../../../../stand-ins/post-message'
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import type { Backend } from '../../../../stand-ins/backend/backend'
import { PROVIDENCE_ID } from '../../../../stand-ins/backend/shop/stores'
import { startTestBackend } from '../../../../stand-ins/start-test-backend'
import { actionsService } from '../../../common/actions-service'
import { messages } from '../../../common/message-service'
import { storage } from '../../../common/storage-service'
import type { NativeShell, PushPayload } from '../../../outside/native-shell'
import { delay } from '../../../tools/delay'
import { currentStore } from '../current-store'
import { pushActions } from './push-actions'
import { PushManagerService } from './push-manager'
import { trackNotification } from './track-notification'

const COUPON_PUSH: PushPayload = {
  title: 'Harvest week',
  message: 'Ten percent off.',
  additionalData: {
    picture: '/harvest.svg',
    actions: [
      { title: 'See it', callback: 'push.open_product', params: { id: 'gin' } },
      { title: 'Use it', callback: 'push.useCoupon', params: { coupon_name: 'HARVEST10' } },
    ],
  },
}

let backend: Backend
const permissionQuestion = vi.spyOn(messages(), 'pushNotificationPermission')
vi.spyOn(console, 'debug').mockReturnValue()
storage().initWebMobile()

beforeEach(async () => {
  backend = await startTestBackend()
  localStorage.clear()
  // The spy lasts for the whole file. Without this reset, the Android test would still count the
  // two questions of the iPhone test.
  permissionQuestion.mockReset()
  currentStore().merchant = { id: PROVIDENCE_ID }
})
afterEach(() => {
  backend.close()
  delete window.nativeShell
})

/**
 * Makes this page run on a phone. Returns `register`, the phone's registration for push notifications, and
 * `receive`, which delivers a notification while the app is open.
 */
function simulatePhone(platform: string, allows = true) {
  // Filled only when the default `register` runs, so `receive` does nothing before a registration,
  // or when a test has replaced the answer of `register`.
  const received: ((push: PushPayload) => void)[] = []
  const register = vi.fn(async (_options: object, onPush: (push: PushPayload) => void) => {
    received.push(onPush)
    return { registrationId: 'token' }
  })
  const push = { hasPermission: async () => allows, register }
  window.nativeShell = { device: { platform }, push } as unknown as NativeShell
  return { register, receive: (push: PushPayload) => received[0]?.(push) }
}

test('an iPhone asks until the question has loaded, and not again after a "No"', async () => {
  const { register } = simulatePhone('iOS', false)
  // The failed question makes `init` reject and removes the note that the shopper was asked. That
  // is why the second `init` asks again, while the third finds the note and doesn't: three starts,
  // two questions.
  permissionQuestion.mockRejectedValueOnce(new Error('The script did not come.'))
  await expect(new PushManagerService().init()).rejects.toThrow()
  permissionQuestion.mockResolvedValue(false)
  expect(await new PushManagerService().init()).toBe(false)
  expect(await new PushManagerService().init()).toBe(false)
  expect(permissionQuestion).toHaveBeenCalledTimes(2)

  // The phone now allows notifications, but the "No" is still stored, so `init` returns false
  // without registering. Only `setPush` clears the refusal, and the next start then registers by
  // itself.
  simulatePhone('iOS')
  const laterStart = new PushManagerService()
  expect(await laterStart.init()).toBe(false)
  expect(laterStart.getPushToken()).toBeNull()
  expect(await laterStart.setPush()).toBe(true)
  expect(laterStart.getPushToken()).toBe('token')
  expect(await new PushManagerService().init()).toBe(true)
  // This is the `register` of the first phone, which must stay unused after a refusal. The second
  // phone has its own.
  expect(register).not.toHaveBeenCalled()
})

test('on Android the app starts without a question, even if the registration fails', async () => {
  const { register } = simulatePhone('Android')
  expect(await new PushManagerService().init()).toBe(true)
  expect(permissionQuestion).not.toHaveBeenCalled()
  vi.spyOn(console, 'error').mockReturnValueOnce()
  // The manager catches this failure and logs it, so `init` resolves with false instead of
  // rejecting and stopping the start.
  register.mockRejectedValueOnce(new Error('No service'))
  expect(await new PushManagerService().init()).toBe(false)
  delete window.nativeShell
  expect(await new PushManagerService().init()).toBe(false)
})

test('`init` waits 10 seconds for a slow push service, whose token may arrive later', async () => {
  const { register } = simulatePhone('Android')
  let answer = (_: { registrationId: string }) => {}
  register.mockReturnValue(
    new Promise(resolve => {
      answer = resolve
    }),
  )
  const push = new PushManagerService()
  // Reads the token at the moment of the call, which proves that the registration is stored before
  // the listener runs.
  const listener = vi.fn(() => push.getPushToken())
  push.onLatePushToken(listener)
  // The clock must be replaced before `init` starts, or its timeout would run in real time.
  vi.useFakeTimers()
  const init = push.init()
  // The async variant lets the awaits inside `init` finish first. Its timer then exists at time 0
  // and is due at exactly 10,000 ms.
  await vi.advanceTimersByTimeAsync(10_000)
  vi.useRealTimers()
  expect(await init).toBe(false)
  answer({ registrationId: 'late' })
  await vi.waitFor(() => expect(listener).toHaveReturnedWith('late'))
})

test('a push that arrives while the app is open is passed on as a notification of the store', async () => {
  const { receive } = simulatePhone('Android')
  const push = new PushManagerService()
  const shown = vi.fn()
  push.onPushNotificationReceived(shown)
  await push.init()
  receive(COUPON_PUSH)
  const { message: body, additionalData } = COUPON_PUSH
  const { picture: image_url, actions } = additionalData!
  // The notification also keeps `title` and `message`, so only the renamed and unpacked fields are
  // compared.
  expect(shown).toHaveBeenCalledWith(expect.objectContaining({ body, image_url, actions }))
})

test('a tapped notification runs only the actions of its own buttons', async () => {
  const performed = vi.spyOn(actionsService(), 'performAction').mockResolvedValue({})
  let openApp = () => {}
  // Stands for the start of the app. A tap before it resolves has to wait, and is performed
  // afterwards, ahead of later taps.
  const appOpened = new Promise<void>(resolve => {
    openApp = resolve
  })
  pushActions().listenToNotificationTaps(appOpened)
  window.push!.useCoupon(COUPON_PUSH)
  await delay(0)
  expect(performed).not.toHaveBeenCalled()
  openApp()
  window.push!.openProduct(COUPON_PUSH)
  await delay(0)
  expect(performed.mock.calls).toEqual([
    ['useCoupon', { coupon_name: 'HARVEST10' }],
    ['openProduct', { id: 'gin' }],
  ])
  // After a tap, `StoreMessages` reads this flag and leaves out its welcome message.
  expect(pushActions().stopAppNotification).toBe(true)

  // `COUPON_PUSH` has no button for this action, so nothing is performed and the count stays at
  // two. The tap still counts as an arrival, which makes three reports below.
  window.push!.openURL(COUPON_PUSH)
  pushActions().actionToFunction({ callback: 'window.useCoupon' }, {})()
  expect(performed).toHaveBeenCalledTimes(2)

  const statistics = () =>
    backend.requests.filter(({ operation }) => operation === 'widgetStat.event')
  await vi.waitFor(() => expect(statistics()).toHaveLength(3))
  expect(statistics()[0]!.parameters).toMatchObject({ event_name: 'received_system_push' })
})

test('in the statistics, the first dot in the name of a plain value becomes "_"', async () => {
  const values = { 'shown.at.noon': '12:00', 'seen.by': { 'first.name': 'June' } }
  trackNotification('received_in_app_message', values)
  const endless: Record<string, unknown> = {}
  // Walking through this object never ends, so the stack overflows. `trackNotification` catches
  // the `RangeError` and reports its text instead of the fields.
  endless.itself = endless
  trackNotification('received_in_app_message', endless)
  const statistics = () =>
    backend.requests
      .filter(({ operation }) => operation === 'widgetStat.event')
      .map(({ parameters }) => parameters.event_params)
  // The reports are sent in the background, hence the polling. `customer_id` isn't listed, because
  // it is undefined without a customer and `toEqual` ignores undefined fields.
  await expect
    .poll(statistics)
    .toEqual([
      { 'shown_at.noon': '12:00', 'seen.by': { first_name: 'June' } },
      { error_parsing: expect.stringContaining('RangeError') },
    ])
})
