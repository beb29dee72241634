import { call } from '../bridge/remote-function'
import type { AddressRecord } from '../client/records/address'
import type { CustomerCopy } from '../models/customer-account'
import { type AddressChange, CustomerHolder, type HeldCustomer } from './customer-holder'
import { showRefusal } from './show-refusal'

/**
 * The signed-in customer, on the cart's page of a merchant's site. Changes are sent through the
 * merchant's page to the window where shoppers sign in. They show here once that window sends the
 * changed customer.
 */
export class CustomerWidgetService extends CustomerHolder<HeldCustomer> {
  /** Token of the card that was chosen in the customer received last. */
  private lastReceivedChoice?: string | null

  /** Takes over the customer that the other window sends: nobody after a sign-out. */
  updateCustomer(customer?: HeldCustomer) {
    if (customer) this.keepChoice(customer)
    this._customer = customer ?? null
    this.tellListeners()
  }

  /**
   * A card picked on this page isn't known to the other window. It stays picked as long as the
   * shopper has it, unless the other window has chosen a new one since.
   */
  private keepChoice(customer: Partial<CustomerCopy>) {
    const picked = this._customer?.cardChoice
    const received = customer.cardChoice?.val
    const isNew = received && received !== this.lastReceivedChoice
    this.lastReceivedChoice = received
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

/**
 * The edited fields are sent as `isDefault`. The name is from the time when only the default could
 * be changed, and other windows expect it.
 */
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
