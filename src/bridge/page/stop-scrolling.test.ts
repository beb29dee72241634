// @vitest-environment jsdom
import { expect, test } from 'vitest'
import { stopScrolling } from './stop-scrolling'

test('a page scrolls again only when all callers allow it', () => {
  const root = document.documentElement
  root.style.overflowY = 'scroll'
  const [gate, panel] = [stopScrolling(), stopScrolling()]
  gate()
  gate()
  expect(root.style.overflowY).toBe('hidden')
  panel()
  expect(root.getAttribute('style')).toBe('overflow-y: scroll;')
})
