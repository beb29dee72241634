// @vitest-environment jsdom
import { beforeEach, expect, test, vi } from 'vitest'
import { StorageService } from './storage-service'

/** Creates a stand-in for the phone's storage, which keeps its values in memory. */
function createPhoneStorage() {
  const values = new Map<string, unknown>()
  return {
    values,
    store: async (key: string, value: unknown) => void values.set(key, value),
    fetch: async (key: string) => values.get(key),
    remove: async (key: string) => void values.delete(key),
  }
}

const logLines: string[] = []
beforeEach(() => {
  localStorage.clear()
  for (const kind of ['debug', 'error'] as const)
    vi.spyOn(console, kind).mockImplementation((...line) => void logLines.push(line.join(' ')))
})

test('web pages can’t read the login that the phone stores', async () => {
  const phone = createPhoneStorage()
  const storage = new StorageService()
  storage.initMobile(phone)
  await storage.store('current_merchant', 'a-store')
  await storage.store('asked', true)
  await storage.store('remember_token', 'secret-token')
  localStorage.setItem('current_merchant', 'another')

  expect(await storage.fetch('current_merchant')).toBe('a-store')
  expect(await storage.fetch('asked')).toBe('true')
  expect(await storage.fetch('remember_token')).toBe('secret-token')
  expect({ ...localStorage }).toEqual({ current_merchant: 'another', asked: 'true' })

  const fetchElsewhere = (key: string) =>
    storage.dispatchAction({ action_name: 'fetch', action_params: { key } })
  expect(await fetchElsewhere('current_merchant')).toBe('a-store')
  await expect(fetchElsewhere('remember_token')).rejects.toThrow('remember_token')
  // Only the phone app stores the login: any other page ignores this call. If the page sent the login to
  // another window, this line would wait forever, because no window answers in this test.
  await new StorageService().store('remember_token', 'secret-token')

  await storage.remove('current_merchant')
  expect(phone.values.has('current_merchant')).toBe(false)
  expect(localStorage.getItem('current_merchant')).toBeNull()

  const refusal = vi.spyOn(Storage.prototype, 'setItem').mockImplementation(() => {
    throw new Error('Quota exceeded')
  })
  await storage.store('asked', false)
  expect(phone.values.get('asked')).toBe(false)
  refusal.mockRestore()

  phone.fetch = () => Promise.reject(new Error('No space left'))
  await expect(storage.fetch('asked')).rejects.toThrow('No space left')
  expect(logLines.join()).not.toMatch(/a-store|secret-token/)
})
