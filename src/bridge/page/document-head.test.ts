// @vitest-environment jsdom
import { expect, test, vi } from 'vitest'
import { addStyle } from './document-head'

test('a style sheet that several callers add loads only once', async () => {
  const [first, second, other, failed, again] = [vi.fn(), vi.fn(), vi.fn(), vi.fn(), vi.fn()]
  addStyle('styles/buttons.css', first)
  addStyle('styles/buttons.css', second)
  addStyle('styles/panels.css', other, failed)
  // Three calls make only two links, because the second caller shares the first link.
  const [buttons, panels, ...further] = document.head.children
  expect(further).toEqual([])
  buttons!.dispatchEvent(new Event('load'))
  // The second caller's callback goes through `setTimeout`, so it runs only after the dispatch has
  // returned.
  await vi.waitFor(() => expect(second).toHaveBeenCalledOnce())
  expect(first).toHaveBeenCalledOnce()
  // A sheet that failed to load can be added again.
  panels!.dispatchEvent(new Event('error'))
  expect([other.mock.calls.length, failed.mock.calls.length]).toEqual([0, 1])
  // The link's error handler has removed it, so this call appends a new one at the end.
  addStyle('styles/panels.css', again)
  document.head.lastElementChild!.dispatchEvent(new Event('load'))
  expect(again).toHaveBeenCalledOnce()
})
