// @vitest-environment jsdom
import { expect, test, vi } from 'vitest'
import { mount } from '../view/redraw'
import { SwipeRow } from './swipe-row'

test('a scroll event that arrives after the row was removed causes no error', () => {
  const onError = vi.fn((event: ErrorEvent) => event.preventDefault())
  // An exception in a listener doesn't come out of `dispatchEvent`, but reaches the window as an
  // `error` event.
  addEventListener('error', onError)
  const page = document.createElement('p')
  const unmount = mount(() => <SwipeRow>Bottles</SwipeRow>, page)
  // Looked up before `unmount`, while `page` still contains it.
  const row = page.querySelector('.pm-swipe')!
  unmount()
  row.dispatchEvent(new Event('scroll'))
  expect(onError).not.toHaveBeenCalled()
})
