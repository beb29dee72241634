import { expect, test, vi } from 'vitest'
import { logIfBug, onBug } from './bugs'

const june = 'June Smith'
const nobody = undefined as unknown as { name: string }

test.each<[string, () => unknown, string | undefined]>([
  ['a bug', () => nobody.name, "TypeError: Cannot read properties of undefined (reading 'name')"],
  ['a bug whose message quotes a shopper', () => JSON.parse(june), 'SyntaxError'],
  ['a text for the shopper', () => Promise.reject(new Error('Sold out.')), undefined],
  ['a refusal', () => Promise.reject({ result: 8, description: 'Sold out.' }), undefined],
  ['a lost request', () => Promise.reject(new TypeError('Failed to fetch')), undefined],
])('%s is told as it should be', async (_, work, title) => {
  const logged = vi.spyOn(console, 'error').mockImplementation(() => {})
  const heard: string[] = []
  onBug(bug => heard.push(bug))
  const failure = await Promise.resolve()
    .then(work)
    .catch((reason: unknown) => reason)
  logIfBug(failure)
  logIfBug(failure)
  expect(heard.map(bug => bug.split('\n')[0])).toEqual(title ? [title] : [])
  expect(logged).toHaveBeenCalledTimes(heard.length)
  expect(heard.join()).not.toContain(june)
  if (title) expect(heard[0]).toMatch(/bugs\.test\.ts:\d+:\d+/)
  logged.mockRestore()
})
