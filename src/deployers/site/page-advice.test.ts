import { expect, test, vi } from 'vitest'
import { reportMissing, reportMisspelt } from './page-advice'

const said = vi.spyOn(console, 'error').mockImplementation(() => {})

test('whoever writes a page is told what is missing, and what a misspelt key means', () => {
  const element = { replaceChildren() {} }
  expect(reportMissing('Containers', { element, merchantId: '12', containerId: undefined })).toBe(
    true,
  )
  expect(said.mock.lastCall![0]).toContain('Containers needs "containerId": the id of what')
  expect(reportMissing('Events', { element: 'events', merchantId: '12' })).toBe(true)
  expect(said.mock.lastCall![0]).toContain('Events needs "element": an element of the page')

  said.mockClear()
  const own = { token: 'x', city: 'Bristol', ids: [] }
  const right = { webId: 'tarrow-finch', colorScheme: {}, storeFrontUrl: '/' }
  const wrong = { merchant_id: '12', contanierId: 'reds', openProductPopUp: true }
  reportMisspelt('Containers', { ...own, ...right, ...wrong })
  expect(said.mock.calls.map(([text]) => text.match(/"\w+"/g))).toEqual([
    ['"merchant_id"', '"merchantId"'],
    ['"contanierId"', '"containerId"'],
    ['"openProductPopUp"', '"openProductPopup"'],
  ])
})
