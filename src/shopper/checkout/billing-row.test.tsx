// @vitest-environment jsdom
import { expect, test, vi } from 'vitest'
import { HOME_ADDRESS } from '../../../stand-ins/shoppers'
import { mount } from '../../view/redraw'
import { BillingRow } from './billing-row'

test('the row shows the old billing address again if the new one could not be saved', async () => {
  const customer = { default_address: HOME_ADDRESS, billing_address: {} }
  // Does nothing until `save` runs; from then on it rejects that save's promise.
  let refuse = () => {}
  const save = () =>
    new Promise<void>((_, reject) => {
      refuse = reject
    })
  mount(
    () => <BillingRow title="Billing Address" customer={customer} saveBillingAddress={save} />,
    document.body,
  )
  const homeButton = () => document.querySelector<HTMLElement>('.customer-info-note')
  homeButton()!.click()
  // The address is in place right after the click, while the save is still pending.
  expect(customer.billing_address).toEqual(HOME_ADDRESS)
  await vi.waitFor(() => expect(homeButton()).toBeNull())
  refuse()
  // The rejection is handled asynchronously, so the earlier `{}` is back only after a wait.
  await vi.waitFor(() => expect(customer.billing_address).toEqual({}))
})
