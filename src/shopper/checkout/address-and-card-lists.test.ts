// @vitest-environment jsdom
import '../../../stand-ins/post-message'
import { expect, test, vi } from 'vitest'
import { HOME_ADDRESS } from '../../../stand-ins/shoppers'
import { register } from '../../bridge/remote-function'
import { CustomerWidgetService } from '../customer-widget-service'
import { showAddresses } from './address-and-card-lists'

// The stored address starts with `default: false`, so the `default: true` expected at the end has
// to be set on the way to the bridge.
test('a billing address that is edited at the checkout becomes the one on the bill', async () => {
  const edited = vi.fn()
  register('Cart_editBillingAddress', async change => void edited(change))
  const studio = { ...HOME_ADDRESS, id: 'studio', default: false }
  const customerService = new CustomerWidgetService()
  customerService.updateCustomer({ id: 'june', allAddresses: [studio] })
  showAddresses(customerService, 'Billing')
  // The buttons appear only after rendering. While none matches, the click on undefined throws,
  // and `waitFor` tries again.
  const press = (text: string) =>
    vi.waitFor(() => {
      const buttons = [...document.querySelectorAll<HTMLElement>('button')]
      buttons.find(({ textContent }) => textContent?.includes(text))!.click()
    })
  await press('EDIT')
  await press('Edit Address')
  await vi.waitFor(() => expect(edited).toHaveBeenCalledOnce())
  // The address travels under `isDefault` in the first argument, so an object is expected there
  // and not a boolean.
  expect(edited.mock.calls[0]![0].isDefault).toMatchObject({ id: 'studio', default: true })
})
