// @vitest-environment jsdom
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { openLayer } from './layer'
import { showWithoutInterrupting } from './show-without-interrupting'

beforeEach(() => {
  vi.useFakeTimers()
})
afterEach(() => {
  vi.useRealTimers()
})

test('a message waits until the shopper has stopped typing and no layer covers the page', () => {
  document.body.innerHTML = '<input>'
  const input = document.querySelector('input')!
  input.focus()
  const show = vi.fn()
  showWithoutInterrupting(show)
  // Each check comes 1000 ms after the last one and finds one more letter, so it schedules
  // another.
  for (const letter of 'gin') {
    input.value += letter
    vi.advanceTimersByTime(1000)
  }
  const close = openLayer(() => null, { className: 'menu' })
  // Time for two more checks, which the open layer puts off. The first check after `close` calls
  // `show`.
  vi.advanceTimersByTime(2000)
  expect(show).not.toHaveBeenCalled()
  close()
  vi.advanceTimersByTime(1000)
  expect(show).toHaveBeenCalledOnce()
})
