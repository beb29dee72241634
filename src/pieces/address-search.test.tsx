// @vitest-environment jsdom
import { expect, test, vi } from 'vitest'
import { installMaps } from '../../stand-ins/maps/install'
import { mount } from '../view/refresh'
import { AddressSearch } from './address-search'

test('places that are found after she has left the field wait there until she is back', async () => {
  installMaps()
  mount(() => <AddressSearch label="Address" onPlace={() => {}} />, document.body)
  const field = document.querySelector('input')!
  const list = document.querySelector<HTMLElement>('[role=listbox]')!
  field.focus()
  field.value = '12 benefit'
  field.dispatchEvent(new Event('input', { bubbles: true }))
  field.blur()
  await vi.waitFor(() => expect(list.textContent).toContain('12 Benefit Street'))
  expect(list.hidden).toBe(true)
  field.focus()
  await vi.waitFor(() => expect(list.hidden).toBe(false))
})
