import { call } from '../bridge/remote-function'
import type { AddressRecord } from '../client/records/address'
import { messages } from '../common/message-service'
import { unheard } from '../tools/unheard'
import { CustomerHolder, type HeldCustomer } from './customer-holder'

/**
 * The customer of the cart's page on a merchant's site. Every change is a call to the window that
 * owns her, by way of the merchant's page; it counts when the changed customer comes back.
 */
export class CustomerWidgetService extends CustomerHolder<HeldCustomer> {
  /** Also what the owner sends after a sign-out. */
  updateCustomer(customer?: HeldCustomer) {
    this._customer = customer ?? null
    this.tellListeners()
  }

  initCustomer(customer?: HeldCustomer) {
    this.updateCustomer(customer)
  }

  async customerLoggedIn(customer?: HeldCustomer) {
    this.initCustomer(customer)
  }

  // Addresses. As with the owner, what went wrong has been said by the time they fail.

  addDeliveryAddress(_customer: unknown, address: AddressRecord, params?: object) {
    return said(call('Cart_addDeliveryAddress', { address, params }))
  }

  addBillingAddress(_customer: unknown, address: AddressRecord, params?: object) {
    return said(call('Cart_addBillingAddress', { address, params }))
  }

  // The edited fields travel as `isDefault`, a name from the time when that was all there was.

  changeDeliveryAddress(_customer: unknown, address: AddressRecord, isDefault?: object) {
    return said(call('Cart_editDeliveryAddress', { address, isDefault }))
  }

  changeBillingAddress(_customer: unknown, address: AddressRecord, isDefault?: object) {
    return said(call('Cart_editBillingAddress', { address, isDefault }))
  }

  removeDeliveryAddress(_customer: unknown, address: AddressRecord) {
    return said(call('Cart_removeDeliveryAddress', { address }))
  }

  removeBillingAddress(_customer: unknown, address: AddressRecord) {
    return said(call('Cart_removeBillingAddress', { address }))
  }

  changePhoneNumber(_customer: unknown, number: string) {
    unheard(said(call('Cart_customerPhoneChange', { number })))
  }

  logout() {
    return call('Cart_customerLogout')
  }
}

async function said(change: Promise<void>) {
  try {
    await change
  } catch (failure) {
    messages().error(failure)
    throw failure
  }
}
