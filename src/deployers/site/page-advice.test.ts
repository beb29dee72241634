/*
 * Runs the advice for merchants' developers with console errors captured. The advice texts come
 * from a late import, so each check waits until the last logged message has the expected text.
 */
import { expect, test, vi } from 'vitest'
import { reportMissing, reportMisspelt } from './page-advice'

const errors = vi.spyOn(console, 'error').mockImplementation(() => {})

const waitForError = (text: string) =>
  vi.waitFor(() => expect(errors.mock.lastCall?.[0]).toContain(text))

test('the console tells merchants’ developers what is wrong in their configuration', async () => {
  const element = { replaceChildren() {} }
  // A key listed as undefined counts as missing. The stub passes for an element because it has
  // `replaceChildren`, which the string 'events' below lacks.
  expect(reportMissing('Containers', { element, merchantId: '12', containerId: undefined })).toBe(
    true,
  )
  await waitForError('Containers needs "containerId": the id of what')
  expect(reportMissing('Events', { element: 'events', merchantId: '12' })).toBe(true)
  await waitForError('Events needs "element": an element of the page')

  errors.mockClear()
  const own = { token: 'x', city: 'Bristol', ids: [] }
  const right = { webId: 'tarrow-finch', colorScheme: {}, storeFrontUrl: '/' }
  const wrong = { merchant_id: '12', contanierId: 'reds', openProductPopUp: true }
  reportMisspelt('Containers', { ...own, ...right, ...wrong })
  // The misspelt keys are logged in one synchronous loop in key order, so the last key's message
  // means that all three are there.
  await waitForError('openProductPopup')
  expect(errors.mock.calls.map(([text]) => text.match(/"\w+"/g))).toEqual([
    ['"merchant_id"', '"merchantId"'],
    ['"contanierId"', '"containerId"'],
    ['"openProductPopUp"', '"openProductPopup"'],
  ])
})
