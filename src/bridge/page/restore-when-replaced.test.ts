// @vitest-environment jsdom
import { expect, test, vi } from 'vitest'
import type { FrameHandle } from '../frame-handle'

test('elements of two scripts return to their places after the page has copied them', async () => {
  const second = document.createElement('p')
  const first = document.createElement('p')
  document.body.append(first, second)
  // Registers the elements in the opposite order to the page, so their final places must come from
  // the copies and not from the order of registration.
  for (const element of [second, first]) {
    vi.resetModules() // Each script has its own copy of the module.
    const { restoreWhenReplaced } = await import('./restore-when-replaced')
    restoreWhenReplaced(element)
  }
  // This writes the body as text and parses it again: both originals leave the page, and copies
  // with their id attributes stand in their places.
  document.body.innerHTML += 'Free glasses'
  await vi.waitFor(() => {
    expect(document.body.children[0]).toBe(first)
    expect(document.body.children[1]).toBe(second)
  })
})

test.each([
  ['body', () => document.body.replaceWith(document.createElement('body'))],
  ['content', () => document.body.replaceChildren('About us')],
])('buttons stay when a site replaces its whole %s, and the shop goes', async (_, showNextPage) => {
  vi.resetModules()
  const { restoreWhenReplaced } = await import('./restore-when-replaced')
  const { pellmoraWidget } = await import('../pellmora-widget')
  document.body.innerHTML = '<i></i><b></b><button></button><main><p></p></main>'
  const [frame, unwanted, button, shop] = document.querySelectorAll<HTMLElement>('i, b, button, p')
  pellmoraWidget.iframe = { container: frame } as FrameHandle
  for (const element of [frame, unwanted, button, shop]) restoreWhenReplaced(element!)
  unwanted!.remove()
  // Lets the observer handle this removal by itself. In one batch with the frame's removal, the
  // unwanted element would come back too.
  await Promise.resolve()
  showNextPage()
  // The shop stays away because it was inside `<main>`, not directly in the body.
  await vi.waitFor(() => expect([...document.body.children]).toEqual([frame, button]))
  // The global outlives `vi.resetModules`, so it is cleared here.
  pellmoraWidget.iframe = undefined
})
