// @vitest-environment jsdom
import { expect, test, vi } from 'vitest'
import { openURL } from './open-url'

test('a link to another site can’t harm our window', () => {
  const open = vi.spyOn(window, 'open').mockReturnValue(null)
  openURL('https://elsewhere.example/', 'offers')
  openURL('https://elsewhere.example/')
  // The URL parser drops the line break, so `safeUrl` sees the protocol "javascript:".
  openURL('java\nscript:alert(1)', 'offers')
  openURL()
  // Two of the four calls reach the browser, and a missing name becomes '_blank'.
  expect(open.mock.calls).toEqual([
    ['https://elsewhere.example/', 'offers', 'noopener'],
    ['https://elsewhere.example/', '_blank', 'noopener'],
  ])
})
