// @vitest-environment jsdom
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { loadOutsideScript } from './load-outside-script'

const ADDRESS = 'https://outside.example/service.js'
let isLoaded = false
const load = () =>
  loadOutsideScript({
    id: 'service',
    address: `${ADDRESS}?key=ours`,
    isLoaded: () => isLoaded,
    errorText: 'Out of reach',
  })
const scripts = () => [...document.scripts].map(({ src }) => src)

beforeEach(() => {
  vi.useFakeTimers()
})
afterEach(() => {
  vi.useRealTimers()
  document.head.replaceChildren()
  isLoaded = false
})

test('a window loads the same script only once', async () => {
  // Both calls run up to their first wait before the promises are joined, so the second one
  // already finds the element that the first one added.
  const both = Promise.all([load(), load()])
  expect(scripts()).toEqual([`${ADDRESS}?key=ours`])
  isLoaded = true
  // The script is checked for every 50 ms, so 100 ms are enough for both calls to notice it.
  await vi.advanceTimersByTimeAsync(100)
  await both
  document.head.replaceChildren()
  await load()
  expect(scripts()).toEqual([])
})

test.each([
  ['cannot be loaded', () => document.scripts[0]?.dispatchEvent(new Event('error'))],
  ['never answers', () => vi.advanceTimersByTime(20_000)],
])('after a script that %s, the next call tries again', async (_, fail) => {
  // `allSettled` listens before the failure is triggered, so no rejection goes unhandled. The 20
  // seconds above exceed the limit of 15.
  const failed = Promise.allSettled([load(), load()])
  fail()
  for (const { reason } of (await failed) as PromiseRejectedResult[])
    expect(reason.message).toBe('Out of reach')
  expect(scripts()).toEqual([])
  load()
  expect(scripts()).toHaveLength(1)
})

test('a script of the merchant’s page is used unless a cookie notice has disabled it', () => {
  const own = document.createElement('script')
  own.src = `${ADDRESS}?key=theirs`
  document.head.append(own)
  load()
  expect(scripts()).toHaveLength(1)
  // With this type the element no longer counts as enabled, so a second one is added although the
  // address matches up to the “?”.
  own.type = 'text/plain'
  load()
  expect(scripts()).toHaveLength(2)
})
