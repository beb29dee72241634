// @vitest-environment jsdom
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import type { Backend } from '../../../stand-ins/backend/backend'
import { PROVIDENCE } from '../../../stand-ins/backend/shop/stores'
import { openBackend } from '../../../stand-ins/open-backend'
import { SearchPreview } from './search-preview'
import { TypedText } from './typed-text'

const COMPLETIONS_CALL = 'products.searchAutocomplete'
const PREVIEWS_CALL = 'products.searchPreview'

let backend: Backend
beforeEach(async () => {
  backend = await openBackend()
})
afterEach(() => backend.close())

const host = {
  merchantId: PROVIDENCE,
  onInputChange: vi.fn(),
  onSearch: vi.fn(),
  onInputClear: vi.fn(),
}
beforeEach(() => vi.clearAllMocks())
const sentTexts = () => host.onInputChange.mock.calls.map(([{ query }]) => query)
const completedTexts = () =>
  backend.requests
    .filter(({ operation }) => operation === COMPLETIONS_CALL)
    .map(({ parameters }) => parameters.term)
const pause = (ms: number) => new Promise(done => setTimeout(done, ms))

test('after a pause, a typed text is completed and sent to the page, but not if it ends with a space', async () => {
  const typed = new TypedText(() => host)
  for (const text of ['b', 'ba', 'bar']) typed.onType(text)
  await expect.poll(sentTexts).toEqual(['bar'])
  await expect.poll(() => typed.suggestion).toBe('bera')
  typed.onType('bar ')
  await pause(300)
  expect([completedTexts(), sentTexts(), typed.suggestion]).toEqual([['bar'], ['bar'], ''])

  typed.onType('bar')
  typed.acceptSuggestion()
  expect([typed.text, sentTexts()]).toEqual(['barbera', ['bar', 'barbera']])
  await pause(300)
  expect([completedTexts(), sentTexts()]).toEqual([['bar'], ['bar', 'barbera']])
})

test('a completion of another text is ignored', async () => {
  const typed = new TypedText(() => host)
  const held = backend.faults.hold(COMPLETIONS_CALL)
  typed.onType('ba')
  await held.waitForRequests(1)
  typed.onType('bar')
  await held.waitForRequests(2)
  held.release(1)
  await expect.poll(() => typed.suggestion).toBe('bera')
  held.release(0)
  await pause(50)
  expect(typed.suggestion).toBe('bera')
  typed.onType('barr')
  typed.acceptSuggestion()
  expect(typed.text).toBe('barr')
})

test('a text that was typed just before a search isn’t sent to the page any more', async () => {
  const typed = new TypedText(() => host)
  typed.onType('rioja')
  typed.search()
  expect(host.onSearch).toHaveBeenCalledWith({ params: { text: 'rioja' } })
  typed.onType('')
  typed.search()
  expect(host.onInputClear).toHaveBeenCalledOnce()
  await pause(300)
  expect([completedTexts(), sentTexts()]).toEqual([[], []])
})

test('a preview shows the answer to the newest text', async () => {
  const preview = new SearchPreview()
  const held = backend.faults.hold(PREVIEWS_CALL)
  const old = preview.search(PROVIDENCE, 'delivery', 'gin')
  const current = preview.search(PROVIDENCE, 'delivery', 'barolo')
  await held.waitForRequests(2)
  held.release(1)
  await current
  const [first] = preview.results?.products ?? []
  expect(first?.name).toContain('Barolo')
  held.release(0)
  await old
  expect(preview.results?.products[0]).toBe(first)

  const late = preview.search(PROVIDENCE, 'delivery', 'gin')
  preview.reset()
  backend.faults.heal()
  await late
  expect(preview).toMatchObject({ results: undefined, isLoading: false })
})

test('a preview knows that nothing was found, and why it failed', async () => {
  const preview = new SearchPreview()
  await preview.search(PROVIDENCE, 'delivery', 'nothing like this')
  expect(preview.isEmpty).toBe(true)
  backend.faults.refuse(PREVIEWS_CALL, { result: 3, description: 'The shelves are being moved.' })
  const silent = vi.spyOn(console, 'error').mockReturnValue()
  await preview.search(PROVIDENCE, 'delivery', 'gin')
  silent.mockRestore()
  expect(preview).toMatchObject({ failure: 'The shelves are being moved.', isLoading: false })
})
