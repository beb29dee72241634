// @vitest-environment jsdom
import { expect, test, vi } from 'vitest'
import { Customer } from '../../models/customer'
import { mount } from '../../view/redraw'
import { CustomerProfile } from './customer-profile'

// The backend's data may hold null or a number where the types promise a text. The first row
// expects the hint of the empty birthday, the second a numeric name shown as text.
test.each([
  [{ name: null, date_of_birth: null }, 'Click to add'],
  [{ name: 1848, date_of_birth: 19880504 }, '1848'],
])('the profile of a customer with the odd data %j still opens', (info, text) => {
  const logError = vi.spyOn(console, 'error')
  const customer = new Customer()
  customer.setUserInClient({ customer_info: info } as never)
  const actions = {
    onResetPassword() {},
    onLogout() {},
    onShowCreditCards() {},
    onShowAddresses() {},
  }
  mount(() => <CustomerProfile customer={customer} {...actions} />, document.body)
  expect(document.body.textContent).toContain(text)
  // A logged error fails the test even when the expected text is on the page.
  expect(logError).not.toHaveBeenCalled()
})
