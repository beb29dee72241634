// @vitest-environment jsdom
import { expect, test, vi } from 'vitest'
import { mount, redraw } from '../../view/redraw'
import type { OrderingCustomer } from './checkout-form-answers'
import { PhoneRow } from './phone-row'

// The record that PhoneRow draws from is swapped while `save` is still pending, which is when the
// typed number could get lost.
test('a customer record with the old number does not replace the typed number while it is being saved', async () => {
  let customer: OrderingCustomer = {}
  let finishSaving = () => {}
  const save = () =>
    new Promise<void>(resolve => {
      // The save ends only when the test calls `finishSaving`.
      finishSaving = resolve
    })
  mount(() => <PhoneRow id="phone" customer={customer} onPhoneChange={save} />, document.body)
  const field = document.querySelector('input')!
  field.focus()
  field.value = '401 555 0164'
  field.dispatchEvent(new Event('input', { bubbles: true }))
  field.blur()

  const replaceCustomer = (phone_number?: string) => {
    customer = { phone_number }
    redraw()
  }
  replaceCustomer()
  // The new record was made without a number, so these digits can only have been copied into it by
  // the row's drawing.
  await vi.waitFor(() => expect(customer.phone_number).toBe('4015550164'))
  finishSaving()
  await Promise.resolve()
  replaceCustomer('4015550100')
  // Once saved, the typed text is dropped, and the number of the newest record is shown again.
  await vi.waitFor(() => expect(field.value).toBe('(401) 555-0100'))
})
