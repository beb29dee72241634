// @vitest-environment jsdom
import { expect, onTestFinished, test, vi } from 'vitest'
import { defineGoogleMaps } from '../../stand-ins/maps/define-google-maps'
import { mount } from '../view/redraw'
import { AddressSearch } from './address-search'

/**
 * Setting `value` in a script fires no event, so the `input` event is sent by hand.
 */
const type = (field: HTMLInputElement, text: string) => {
  field.value = text
  field.dispatchEvent(new Event('input', { bubbles: true }))
}

test('suggestions that load after the shopper has left the field stay hidden until the shopper returns', async () => {
  defineGoogleMaps()
  onTestFinished(
    mount(() => <AddressSearch label="Address" onPlaceChosen={() => {}} />, document.body),
  )
  const field = document.querySelector('input')!
  const list = document.querySelector<HTMLElement>('[role=listbox]')!
  field.focus()
  type(field, '12 benefit')
  // The field loses focus before the typing pause of 200 ms ends, so the search starts only
  // afterwards.
  field.blur()
  await vi.waitFor(() => expect(list.textContent).toContain('12 Benefit Street'))
  // The list already has its text here, so it is hidden for lack of focus and not because it is
  // empty.
  expect(list.hidden).toBe(true)
  field.focus()
  await vi.waitFor(() => expect(list.hidden).toBe(false))
})

test('Enter after a typed address submits the form only when the shopper has chosen a place', async () => {
  defineGoogleMaps()
  const onPlace = vi.fn()
  onTestFinished(
    mount(() => <AddressSearch label="Address" onPlaceChosen={onPlace} />, document.body),
  )
  const field = document.querySelector('input')!
  /** Returns false if the field has handled the key, and true if the key submits the form. */
  const pressEnter = () =>
    field.dispatchEvent(
      new KeyboardEvent('keydown', { key: 'Enter', bubbles: true, cancelable: true }),
    )
  type(field, 'Nowhere')
  // The typed text differs from the chosen one, which is still empty, so Enter starts a search.
  expect(pressEnter()).toBe(false)
  await vi.waitFor(() => expect(document.body.textContent).toContain('could not find'))
  // A search without a result leaves the chosen text as it was, so Enter searches again.
  expect(pressEnter()).toBe(false)

  type(field, '12 benefit')
  pressEnter()
  await vi.waitFor(() => expect(onPlace).toHaveBeenCalledOnce())
  // Choosing a place makes the typed and the chosen text equal and empties the suggestions, so the
  // form gets the key.
  await vi.waitFor(() => expect(pressEnter()).toBe(true))
})
