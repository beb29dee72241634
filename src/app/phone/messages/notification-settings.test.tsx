// @vitest-environment jsdom
import '../../../../stand-ins/post-message'
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import type { Backend } from '../../../../stand-ins/backend/backend'
import { PROVIDENCE_ID } from '../../../../stand-ins/backend/shop/stores'
import { SHOPPER_ADA } from '../../../../stand-ins/shoppers'
import { startTestBackend } from '../../../../stand-ins/start-test-backend'
import { storage } from '../../../common/storage-service'
import { customerService } from '../../../shopper/customer-service'
import { mount } from '../../../view/redraw'
import { NotificationSettings } from './notification-settings'
import { pushManager } from './push-manager'

/**
 * These must equal the captions that the component draws, because the tests find the switches by
 * them.
 */
const PUSH = 'Enable push notifications'
const SMS = 'Enable SMS messages'
const EMAIL = 'Enable email messages'

let backend: Backend
/**
 * Does nothing until `showSettings` replaces it, so the cleanup also works after a test that
 * failed before drawing.
 */
let unmount = () => {}
vi.spyOn(console, 'debug').mockReturnValue()
storage().initWebMobile()
// Each test gets its own backend and an empty `localStorage`, so no customer or push choice
// carries over.
beforeEach(async () => {
  backend = await startTestBackend()
  localStorage.clear()
})
afterEach(() => {
  unmount()
  backend.close()
  // Only the guest's test installs a shell. The others rely on there being none.
  delete window.nativeShell
})

const showSettings = (isSignedIn: boolean) => {
  const settings = { merchantId: PROVIDENCE_ID, isSignedIn }
  unmount = mount(() => <NotificationSettings {...settings} />, document.body)
}
const switches = () => [...document.querySelectorAll<HTMLInputElement>('[role="switch"]')]
const captionOf = (input: HTMLInputElement) => input.closest('label')!.textContent.trim()
const switchesTurnedOn = () =>
  switches()
    .filter(({ checked }) => checked)
    .map(captionOf)
/**
 * If no switch has this caption, the click throws and the test fails at once.
 */
const tap = (caption: string) =>
  switches()
    .find(input => captionOf(input) === caption)!
    .click()
const storedChannels = () => backend.database.customers.at(-1)!.offerChannels.get(PROVIDENCE_ID)

/**
 * Returns the backend's own record of the new customer, so a test can change what the next load
 * will find.
 */
async function signUp() {
  await customerService().createUser(SHOPPER_ADA, PROVIDENCE_ID)
  return backend.database.customers.at(-1)!
}

test('a tap on one switch doesn’t change the stored choice for the others', async () => {
  const ada = await signUp()
  // `carrier_pigeon` is a channel the app doesn't know. Saving rebuilds the list from the known
  // channels, which is why it is gone below and the order is that of `CHANNELS`, not the one
  // stored here.
  ada.offerChannels.set(PROVIDENCE_ID, ['email', 'push_notification', 'carrier_pigeon'])
  backend.faults.refuse('settings.getNotificationPreference', { result: 2, description: 'Busy.' })
  showSettings(true)
  await expect
    .poll(() => document.body.textContent)
    .toContain('loading notification settings: Busy.')
  expect(switches()).toEqual([])
  backend.faults.heal()
  // The only way on from the failure notice is its retry button, which loads again now that the
  // backend answers.
  document.querySelector('button')!.click()
  // Push is off here, although Ada wants it: a browser can't receive push notifications.
  await expect.poll(switchesTurnedOn).toEqual([EMAIL])

  // Push looks off but is still among the chosen channels. `change` starts from the chosen ones,
  // not from what the switches show, so push must survive this tap.
  tap(SMS)
  await expect.poll(storedChannels).toEqual(['push_notification', 'sms', 'email'])
  await expect.poll(() => document.body.textContent).toContain('were updated succeesfully')
})

test('if the phone refuses notifications, the switch goes off again', async () => {
  await signUp()
  showSettings(true)
  await expect.poll(switchesTurnedOn).toEqual([EMAIL])
  // The switch goes on at once, before the phone has answered. Without a shell `setPush` fails, so
  // the alert appears and `receivesPush` returns to false, which turns the switch off although
  // push stays chosen.
  tap(PUSH)
  await expect.poll(() => document.body.textContent).toContain('go to your phone settings')
  await expect.poll(switchesTurnedOn).toEqual([EMAIL])
})

test('a guest’s choice is for this phone only', async () => {
  const unregister = vi.fn(async () => {})
  const register = async () => ({ registrationId: 'token', unregister })
  const shell = { push: { hasPermission: async () => true, register }, device: {} }
  window.nativeShell = shell as never
  // Registers the phone before the settings load, so that the guest's switch starts out on.
  await pushManager().init()
  showSettings(false)
  await expect.poll(switchesTurnedOn).toEqual([PUSH])
  expect(switches()).toHaveLength(1)
  tap(PUSH)
  await expect.poll(() => unregister.mock.calls.length).toBe(1)
  // Once the guest has turned push off, another `init` must not register the phone again; only the
  // next tap does.
  expect(await pushManager().init()).toBe(false)
  tap(PUSH)
  await expect.poll(() => pushManager().getPushToken()).toBe('token')
  // A guest has no choice stored at the backend, so neither tap may send an update.
  expect(backend.requests.map(({ operation }) => operation)).not.toContain(
    'settings.updateNotificationPreference',
  )
})
