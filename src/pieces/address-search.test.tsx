// @vitest-environment jsdom
import { expect, onTestFinished, test, vi } from 'vitest'
import { defineGoogleMaps } from '../../stand-ins/maps/define-google-maps'
import { mount } from '../view/refresh'
import { AddressSearch } from './address-search'

const type = (field: HTMLInputElement, text: string) => {
  field.value = text
  field.dispatchEvent(new Event('input', { bubbles: true }))
}

test('suggestions that load after the shopper has left the field stay hidden until the shopper returns', async () => {
  defineGoogleMaps()
  onTestFinished(mount(() => <AddressSearch label="Address" onPlace={() => {}} />, document.body))
  const field = document.querySelector('input')!
  const list = document.querySelector<HTMLElement>('[role=listbox]')!
  field.focus()
  type(field, '12 benefit')
  field.blur()
  await vi.waitFor(() => expect(list.textContent).toContain('12 Benefit Street'))
  expect(list.hidden).toBe(true)
  field.focus()
  await vi.waitFor(() => expect(list.hidden).toBe(false))
})

test('Enter reports an unknown address, and submits the form once a place is chosen', async () => {
  defineGoogleMaps()
  const onPlace = vi.fn()
  onTestFinished(mount(() => <AddressSearch label="Address" onPlace={onPlace} />, document.body))
  const field = document.querySelector('input')!
  const enter = () =>
    field.dispatchEvent(
      new KeyboardEvent('keydown', { key: 'Enter', bubbles: true, cancelable: true }),
    )
  type(field, 'Nowhere')
  // False: the field handles Enter itself, even before the page has been drawn again after the typing.
  expect(enter()).toBe(false)
  await vi.waitFor(() => expect(document.body.textContent).toContain('could not find'))
  // The field also handles Enter after the search has found no place.
  expect(enter()).toBe(false)

  type(field, '12 benefit')
  enter()
  await vi.waitFor(() => expect(onPlace).toHaveBeenCalledOnce())
  await vi.waitFor(() => expect(enter()).toBe(true))
})
