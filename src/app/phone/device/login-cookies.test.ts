// @vitest-environment jsdom
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { orvix } from '../../../client/orvix'
import { storage } from '../../../common/storage-service'
import type { NativeShell } from '../../../outside/native-shell'
import { forgetCookies, loadCookies, saveCookies } from './login-cookies'

const LOGIN = { _Orvix_uuid: 'visitor', user_id: '7', remember_token: 'secret' }
const kept = new Map<string, unknown>()
const cookies = new Map<string, string>()
const lines: string[] = []

const preferences = {
  store: async (key: string, value: unknown) => void kept.set(key, value),
  // As phones answer for what was never stored.
  fetch: async (key: string) => kept.get(key) ?? 'null',
  remove: async (key: string) => void kept.delete(key),
}
storage().initMobile(preferences)

beforeEach(() => {
  for (const kind of ['debug', 'error'] as const)
    vi.spyOn(console, kind).mockImplementation((...line) => void lines.push(line.join(' ')))
  window.nativeShell = {
    cookies: {
      read: async () => Object.fromEntries(cookies),
      set: async (host, name, value) =>
        void (host === orvix().getAPIHost() && cookies.set(name, value)),
      clear: async () => cookies.clear(),
    },
  } as NativeShell
  cookies.clear()
  kept.clear()
  for (const [name, value] of Object.entries(LOGIN)) cookies.set(name, value)
})
afterEach(() => vi.restoreAllMocks())

test('whoever signed in is known again after the phone has forgotten the cookies', async () => {
  await saveCookies()
  cookies.clear()
  await loadCookies()
  expect(Object.fromEntries(cookies)).toEqual(LOGIN)
  expect(lines.join()).not.toContain('secret')
})

test('what the phone still has is newer than what was kept', async () => {
  await saveCookies()
  cookies.delete('remember_token')
  cookies.set('user_id', '8')
  await loadCookies()
  expect(Object.fromEntries(cookies)).toEqual({ ...LOGIN, user_id: '8' })
})

test('who signs out is forgotten everywhere, but for the visitor that she was', async () => {
  await saveCookies()
  await forgetCookies()
  expect(Object.fromEntries(cookies)).toEqual({ _Orvix_uuid: 'visitor' })
  await loadCookies()
  expect(Object.fromEntries(cookies)).toEqual({ _Orvix_uuid: 'visitor' })
})

test('a phone that keeps nothing, or never answers, holds nobody up', async () => {
  vi.useFakeTimers()
  const fetch = vi.spyOn(preferences, 'fetch')
  fetch.mockRejectedValue(new Error('No space left'))
  await loadCookies()
  fetch.mockReturnValue(new Promise(() => {}))
  const begun = loadCookies()
  await vi.advanceTimersByTimeAsync(3000)
  await begun
  vi.useRealTimers()
})
