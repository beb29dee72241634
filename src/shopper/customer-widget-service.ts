import { call } from '../bridge/remote-function'
import type { AddressRecord } from '../client/records/address'
import type { CustomerCopy } from '../models/customer-account'
import { type AddressChange, CustomerHolder, type HeldCustomer } from './customer-holder'
import { showRefusal } from './show-refusal'

/**
 * The customer of the cart's page on a merchant's site. Every change is a call to the window that
 * owns her, by way of the merchant's page; it counts when the changed customer comes back.
 */
export class CustomerWidgetService extends CustomerHolder<HeldCustomer> {
  /** With what the next order would be paid, as the owner had it last. */
  private ownersChoice?: string | null

  /** Also what the owner sends after a sign-out. */
  updateCustomer(customer?: HeldCustomer) {
    if (customer) this.keepChoice(customer)
    this._customer = customer ?? null
    this.tellListeners()
  }

  /**
   * The owner does not know which card was picked here. It stays picked as long as it is there, unless
   * she has just given another one.
   */
  private keepChoice(customer: Partial<CustomerCopy>) {
    const picked = this._customer?.cardChoice
    const owners = customer.cardChoice?.val
    const isNew = owners && owners !== this.ownersChoice
    this.ownersChoice = owners
    const isThere = customer.creditCards?.some(({ token }) => token === picked?.val)
    if (picked?.val && isThere && !isNew) customer.cardChoice = picked
  }

  protected sendAddress(
    change: AddressChange,
    _customer: unknown,
    address: AddressRecord,
    params?: object,
  ) {
    return showRefusal(ADDRESS_CALLS[change](address, params))
  }

  protected sendPhoneNumber(_customer: unknown, number: string) {
    return showRefusal(call('Cart_customerPhoneChange', { number }))
  }

  logout() {
    return call('Cart_customerLogout')
  }
}

/** The edited fields travel as `isDefault`, a name from the time when that was all there was. */
const ADDRESS_CALLS: Record<
  AddressChange,
  (address: AddressRecord, params?: object) => Promise<unknown>
> = {
  addDeliveryAddress: (address, params) => call('Cart_addDeliveryAddress', { address, params }),
  addBillingAddress: (address, params) => call('Cart_addBillingAddress', { address, params }),
  changeDeliveryAddress: (address, isDefault) =>
    call('Cart_editDeliveryAddress', { address, isDefault }),
  changeBillingAddress: (address, isDefault) =>
    call('Cart_editBillingAddress', { address, isDefault }),
  removeDeliveryAddress: address => call('Cart_removeDeliveryAddress', { address }),
  removeBillingAddress: address => call('Cart_removeBillingAddress', { address }),
}
