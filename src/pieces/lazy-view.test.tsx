// @vitest-environment jsdom
import '../../stand-ins/post-message'
import { expect, test, vi } from 'vitest'
import { mount } from '../view/redraw'
import { lazyView } from './lazy-view'

test('after a failed preload, the view loads again before it shows an error', async () => {
  const logError = vi.spyOn(console, 'error').mockReturnValue()
  const load = vi
    .fn()
    .mockRejectedValueOnce(new Error(''))
    .mockResolvedValue(() => 'Payment')
  const Payment = lazyView(load)
  Payment.load()
  // The failed load logs its error and clears `isLoading` without a pause between, so from here on
  // mounting can start the second load.
  await vi.waitFor(() => expect(logError).toHaveBeenCalled())
  mount(() => <Payment />, document.body)
  // `componentWillMount` has reset `hasFailed` before this first render, so the placeholder shows.
  expect(document.body.textContent).toBe('Loading')
  await vi.waitFor(() => expect(document.body.textContent).toBe('Payment'))
})
