// @vitest-environment jsdom
import '../../stand-ins/post-message'
import { expect, test, vi } from 'vitest'
import { reportReopening } from '../tools/reopenings'
import { mount } from '../view/redraw'
import { AsyncContent } from './async-content'

test('data shows as soon as it has loaded, and stays until newer data has loaded', async () => {
  // Each load takes the next answer off the front. They are functions, so the rejection comes into
  // being only when the second load asks for it.
  const answers = [
    async () => 'Providence',
    () => Promise.reject(new Error('offline')),
    async () => 'Newport',
  ]
  const load = vi.fn(() => answers.shift()!())
  mount(
    () => (
      <AsyncContent load={load} failureTitle="No store" placeholder="…">
        {name => name}
      </AsyncContent>
    ),
    document.body,
  )
  await vi.waitFor(() => expect(document.body.textContent).toBe('Providence'))
  for (const [requestCount, text] of [
    [2, 'Providence'],
    [3, 'Newport'],
  ] as const) {
    reportReopening()
    // The text alone can't prove a reload, since "Providence" is already on the page, so the
    // request count is awaited first. The failed second request leaves the loaded data in place.
    await vi.waitFor(() => expect(load).toHaveBeenCalledTimes(requestCount))
    await vi.waitFor(() => expect(document.body.textContent).toBe(text))
  }
})
