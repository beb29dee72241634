// @vitest-environment jsdom
import { expect, test, vi } from 'vitest'
import { HOME_ADDRESS } from '../../../stand-ins/shoppers'
import { mount } from '../../view/refresh'
import { BillingRow } from './billing-row'

test('a tap uses the home address at once, and a refusal removes it again', async () => {
  const customer = { default_address: HOME_ADDRESS, billing_address: {} }
  let refuse = () => {}
  const save = () =>
    new Promise<void>((_, reject) => {
      refuse = reject
    })
  mount(
    () => <BillingRow title="Billing Address" customer={customer} onUseAddress={save} />,
    document.body,
  )
  const offer = () => document.querySelector<HTMLElement>('.customer-info-note')
  offer()!.click()
  expect(customer.billing_address).toEqual(HOME_ADDRESS)
  await vi.waitFor(() => expect(offer()).toBeNull())
  refuse()
  await vi.waitFor(() => expect(customer.billing_address).toEqual({}))
})
