// @vitest-environment jsdom
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { orvix } from '../../../client/orvix'
import { storage } from '../../../common/storage-service'
import type { NativeShell } from '../../../outside/native-shell'
import { forgetCookies, loadCookies, saveCookies } from './login-cookies'

const LOGIN = { _Orvix_uuid: 'visitor', user_id: '7', remember_token: 'secret' }
/**
 * `stored` plays the phone's lasting storage and `cookies` the cookies that it can lose. Clearing
 * only the second imitates a restart.
 */
const stored = new Map<string, unknown>()
const cookies = new Map<string, string>()
/**
 * Collects the console's lines, so that a test can prove that no cookie's value is printed.
 */
const logged: string[] = []

const phoneStorage = {
  store: async (key: string, value: unknown) => void stored.set(key, value),
  // For an unknown key, phones answer with the text "null".
  fetch: async (key: string) => stored.get(key) ?? 'null',
  remove: async (key: string) => void stored.delete(key),
}
// Runs once for the whole file, so the tests share this storage and only its contents are reset.
storage().initMobile(phoneStorage)

// Before each test the phone is signed in, with nothing saved yet.
beforeEach(() => {
  for (const kind of ['debug', 'error'] as const)
    vi.spyOn(console, kind).mockImplementation((...line) => void logged.push(line.join(' ')))
  window.nativeShell = {
    cookies: {
      read: async () => Object.fromEntries(cookies),
      // Ignores cookies for any host but the API's, so restoring them to a wrong host would fail
      // the tests.
      set: async (host, name, value) =>
        void (host === orvix().getAPIHost() && cookies.set(name, value)),
      clear: async () => cookies.clear(),
    },
  } as NativeShell
  cookies.clear()
  stored.clear()
  for (const [name, value] of Object.entries(LOGIN)) cookies.set(name, value)
})
afterEach(() => vi.restoreAllMocks())

test('a login comes back after the phone has lost its cookies', async () => {
  await saveCookies()
  cookies.clear()
  await loadCookies()
  expect(Object.fromEntries(cookies)).toEqual(LOGIN)
  expect(logged.join()).not.toContain('secret')
})

test('cookies that the phone still has win over the saved ones', async () => {
  await saveCookies()
  // The deleted token has to come back from storage, while user "8" must not be overwritten by the
  // saved "7".
  cookies.delete('remember_token')
  cookies.set('user_id', '8')
  await loadCookies()
  expect(Object.fromEntries(cookies)).toEqual({ ...LOGIN, user_id: '8' })
})

test('a sign-out removes all cookies but the visitor’s id', async () => {
  await saveCookies()
  await forgetCookies()
  expect(Object.fromEntries(cookies)).toEqual({ _Orvix_uuid: 'visitor' })
  // Loading again shows that the saved copies are gone as well. Otherwise `user_id` and
  // `remember_token` would return here.
  await loadCookies()
  expect(Object.fromEntries(cookies)).toEqual({ _Orvix_uuid: 'visitor' })
})

test('the app starts even if the phone’s storage fails or never answers', async () => {
  // Comes before `loadCookies()`, so that its time limit runs on the fake clock.
  vi.useFakeTimers()
  const fetch = vi.spyOn(phoneStorage, 'fetch')
  fetch.mockRejectedValue(new Error('No space left'))
  await loadCookies()
  fetch.mockReturnValue(new Promise(() => {}))
  const loading = loadCookies()
  // Moves that clock by the length of `RESTORE_TIMEOUT_MS`, so a storage that never answers costs
  // the test no real waiting.
  await vi.advanceTimersByTimeAsync(3000)
  await loading
  vi.useRealTimers()
})
