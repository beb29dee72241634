// @vitest-environment jsdom
import '../../stand-ins/own-messages'
import { expect, test, vi } from 'vitest'
import { mount } from '../view/refresh'
import { Loaded } from './loaded'

test('data that is already in memory shows without an answer of the backend', async () => {
  const load = async () => 'Providence'
  mount(
    () => (
      <Loaded load={load} failureTitle="No store" placeholder="…">
        {name => name}
      </Loaded>
    ),
    document.body,
  )
  // `load` resolves without a call to the backend, so the placeholder “…” gives way to the name
  // only through the `refresh()` that ends `Loaded`'s own `load`.
  await vi.waitFor(() => expect(document.body.textContent).toBe('Providence'))
})
