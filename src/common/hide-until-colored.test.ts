// @vitest-environment jsdom
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { COLOR_SHEET_ID, color_scheme } from '../bridge/colors/color-scheme'
import { hideUntilColored } from './hide-until-colored'

beforeEach(() => {
  vi.useFakeTimers()
  // The style element must exist before `hideUntilColored` runs, because that looks it up at once
  // and observes its child nodes.
  document.body.innerHTML = `<main></main><style id="${COLOR_SHEET_ID}"></style>`
})
afterEach(() => vi.useRealTimers())

test.each([
  ['with the store’s colours', () => color_scheme.update({ pm_yellow: '#7a1f3d' }), '#7a1f3d'],
  ['with the usual colours after a second', () => vi.advanceTimersByTime(1000), 'background-color'],
])('a page in a frame appears %s', async (_name, sendColors, sheet) => {
  const page = document.querySelector('main')!
  hideUntilColored(page)
  // One millisecond short of the 1000 ms timeout, so the page must still be transparent in both
  // cases.
  await vi.advanceTimersByTimeAsync(999)
  expect(page.style.opacity).toBe('0')
  sendColors()
  // Mutation observers run as microtasks, so the opacity is reset only after this pause.
  await Promise.resolve()
  expect(page.style.opacity).toBe('')
  expect(document.getElementById(COLOR_SHEET_ID)?.textContent).toContain(sheet)
})
