// @vitest-environment jsdom
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import type { Backend } from '../../../stand-ins/backend/backend'
import { PROVIDENCE_ID } from '../../../stand-ins/backend/shop/stores'
import { startTestBackend } from '../../../stand-ins/start-test-backend'
import { SearchFieldState } from './search-field-state'
import { SearchPreview } from './search-preview'

const SUGGESTIONS_CALL = 'products.searchAutocomplete'
const PREVIEWS_CALL = 'products.searchPreview'

let backend: Backend
beforeEach(async () => {
  backend = await startTestBackend()
})
afterEach(() => backend.close())

const parentPage = {
  merchantId: PROVIDENCE_ID,
  onInputChange: vi.fn(),
  onSearch: vi.fn(),
  onInputClear: vi.fn(),
}
// All tests share the spies in `parentPage`, so calls from one test would otherwise be counted in
// the next.
beforeEach(() => vi.clearAllMocks())
const getTextsSentToPage = () => parentPage.onInputChange.mock.calls.map(([{ query }]) => query)
const getTextsOfSuggestionRequests = () =>
  backend.requests
    .filter(({ operation }) => operation === SUGGESTIONS_CALL)
    .map(({ parameters }) => parameters.term)
const wait = (ms: number) => new Promise(done => setTimeout(done, ms))

test('a pause in typing brings a suggestion and a search', async () => {
  const typed = new SearchFieldState(() => parentPage)
  // Each letter cancels the timer of the letter before, well within its 50 ms, so only "bar" is
  // requested and sent.
  for (const text of ['b', 'ba', 'bar']) typed.onType(text)
  await expect.poll(getTextsSentToPage).toEqual(['bar'])
  await expect.poll(() => typed.suggestion).toBe('bera')
  // With a space at the end, the timer runs out without a request. The suggestion disappears at
  // once, because it was stored for "bar" and not for "bar ".
  typed.onType('bar ')
  // Longer than both delays together (50 + 200 ms), so anything still due would have happened by
  // now.
  await wait(300)
  expect([getTextsOfSuggestionRequests(), getTextsSentToPage(), typed.suggestion]).toEqual([
    ['bar'],
    ['bar'],
    '',
  ])

  // The stored suggestion fits "bar" again, so it can be accepted without a new request. Accepting
  // cancels the timer that this typing started and sends "barbera" immediately.
  typed.onType('bar')
  typed.acceptSuggestion()
  expect([typed.text, getTextsSentToPage()]).toEqual(['barbera', ['bar', 'barbera']])
  await wait(300)
  expect([getTextsOfSuggestionRequests(), getTextsSentToPage()]).toEqual([
    ['bar'],
    ['bar', 'barbera'],
  ])
})

test('a late suggestion for an earlier text is ignored', async () => {
  const typed = new SearchFieldState(() => parentPage)
  const heldAnswers = backend.faults.holdAnswers(SUGGESTIONS_CALL)
  typed.onType('ba')
  await heldAnswers.waitForRequests(1)
  typed.onType('bar')
  await heldAnswers.waitForRequests(2)
  heldAnswers.answerRequest(2)
  await expect.poll(() => typed.suggestion).toBe('bera')
  // The answer for "ba" comes last. Its term is no longer the current text, so it must not replace
  // the suggestion for "bar".
  heldAnswers.answerRequest(1)
  await wait(50)
  expect(typed.suggestion).toBe('bera')
  // The stored "bera" belongs to "bar", so for "barr" there is nothing to accept and the text
  // stays as typed.
  typed.onType('barr')
  typed.acceptSuggestion()
  expect(typed.text).toBe('barr')
})

test('after Enter, no second search follows when the shopper pauses', async () => {
  const typed = new SearchFieldState(() => parentPage)
  typed.onType('rioja')
  typed.search()
  expect(parentPage.onSearch).toHaveBeenCalledWith({ params: { text: 'rioja' } })
  // Searching with an empty field counts as clearing it, so the page gets `onInputClear` and no
  // second `onSearch`.
  typed.onType('')
  typed.search()
  expect(parentPage.onInputClear).toHaveBeenCalledOnce()
  await wait(300)
  expect([getTextsOfSuggestionRequests(), getTextsSentToPage()]).toEqual([[], []])
})

test('a preview shows the answer to the newest text', async () => {
  const preview = new SearchPreview()
  const heldAnswers = backend.faults.holdAnswers(PREVIEWS_CALL)
  const olderSearch = preview.search(PROVIDENCE_ID, 'delivery', 'gin')
  const newerSearch = preview.search(PROVIDENCE_ID, 'delivery', 'barolo')
  await heldAnswers.waitForRequests(2)
  heldAnswers.answerRequest(2)
  await newerSearch
  const [first] = preview.results?.products ?? []
  expect(first?.name).toContain('Barolo')
  // The older search still runs to its end, but `isLatest()` is false for it, so it leaves the
  // results alone.
  heldAnswers.answerRequest(1)
  await olderSearch
  expect(preview.results?.products[0]).toBe(first)

  // The reset comes while the request is pending. Without `ignorePending`, the late answer would
  // fill the emptied preview again.
  const lateSearch = preview.search(PROVIDENCE_ID, 'delivery', 'gin')
  preview.reset()
  backend.faults.heal()
  await lateSearch
  expect(preview).toMatchObject({ results: undefined, isLoading: false })
})

test('a search without results doesn’t count as failed', async () => {
  const preview = new SearchPreview()
  await preview.search(PROVIDENCE_ID, 'delivery', 'nothing like this')
  expect(preview.isEmpty).toBe(true)
  backend.faults.refuse(PREVIEWS_CALL, { result: 3, description: 'The shelves are being moved.' })
  // A failed search logs its code with `console.error`, which is silenced here because the failure
  // is intended.
  const errorLog = vi.spyOn(console, 'error').mockReturnValue()
  // The promise resolves even though the request is refused: `search` catches the error and keeps
  // its text in `failure`.
  await preview.search(PROVIDENCE_ID, 'delivery', 'gin')
  errorLog.mockRestore()
  expect(preview).toMatchObject({ failure: 'The shelves are being moved.', isLoading: false })
})
