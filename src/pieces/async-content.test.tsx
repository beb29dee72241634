// @vitest-environment jsdom
import '../../stand-ins/post-message'
import { expect, test, vi } from 'vitest'
import { mount } from '../view/redraw'
import { AsyncContent } from './async-content'

test('data shows as soon as it has loaded', async () => {
  const load = async () => 'Providence'
  mount(
    () => (
      <AsyncContent load={load} failureTitle="No store" placeholder="…">
        {name => name}
      </AsyncContent>
    ),
    document.body,
  )
  await vi.waitFor(() => expect(document.body.textContent).toBe('Providence'))
})
