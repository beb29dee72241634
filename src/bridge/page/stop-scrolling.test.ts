// @vitest-environment jsdom
import { expect, test } from 'vitest'
import { stopScrolling } from './stop-scrolling'

test('a page scrolls again when all who have stopped it allow it, in any order', () => {
  const root = document.documentElement
  root.style.overflowY = 'scroll'
  const [gate, panel] = [stopScrolling(), stopScrolling()]
  gate()
  gate()
  expect(root.style.overflowY).toBe('hidden')
  panel()
  expect(root.getAttribute('style')).toBe('overflow-y: scroll;')
})
