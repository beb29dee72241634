// @vitest-environment jsdom
import { expect, test, vi } from 'vitest'
import { mount } from '../view/refresh'
import { SwipeRow } from './swipe-row'

test('a row that is gone hears no more of a scroll that was on its way', () => {
  const fault = vi.fn((event: ErrorEvent) => event.preventDefault())
  addEventListener('error', fault)
  const page = document.createElement('p')
  const take = mount(() => <SwipeRow>Bottles</SwipeRow>, page)
  const row = page.querySelector('.pm-swipe')!
  take()
  row.dispatchEvent(new Event('scroll'))
  expect(fault).not.toHaveBeenCalled()
})
