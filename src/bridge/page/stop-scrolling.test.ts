// @vitest-environment jsdom
import { expect, test } from 'vitest'
import { stopScrolling } from './stop-scrolling'

test('a page scrolls again only when all callers allow it', () => {
  const isStopped = () => document.documentElement.matches('[data-pellmora-stop~="root"]')
  // With a value other than "visible", the attribute names "root" and not "body".
  document.documentElement.style.overflowY = 'scroll'
  const [gate, panel] = [stopScrolling(), stopScrolling()]
  gate()
  // Repeating a release doesn't count: the lock count stays at 1, for the panel.
  gate()
  expect(isStopped()).toBe(true)
  panel()
  expect(isStopped()).toBe(false)
})
