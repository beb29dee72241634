import { call } from '../bridge/remote-function'
import type { AddressRecord } from '../client/records/address'
import type { CustomerCopy } from '../models/customer-account'
import {
  type AddressChange,
  BaseCustomerService,
  type CurrentCustomer,
} from './base-customer-service'
import { withErrorMessage } from './with-error-message'

/**
 * The signed-in customer, on the cart's page of a merchant's site. Changes go through the merchant's page to
 * the window where shoppers sign in. That window saves them, and sends the changed customer back.
 */
export class CustomerWidgetService extends BaseCustomerService<CurrentCustomer> {
  /** The token of the card that was chosen in the last customer record from that window. */
  private lastReceivedToken?: string | null

  /** Takes over the customer that the other window has sent. After a sign-out it sends no customer. */
  updateCustomer(customer?: CurrentCustomer) {
    if (customer) this.keepChosenCard(customer)
    this._customer = customer ?? null
    this.tellListeners()
  }

  /**
   * Keeps the card that the shopper has chosen on this page, because the other window doesn't know this
   * choice. The choice ends if the shopper no longer has the card, or if the other window has chosen a new
   * card since.
   */
  private keepChosenCard(customer: Partial<CustomerCopy>) {
    const picked = this._customer?.cardChoice
    const received = customer.cardChoice?.val
    const isNew = received && received !== this.lastReceivedToken
    this.lastReceivedToken = received
    const isThere = customer.creditCards?.some(({ token }) => token === picked?.val)
    if (picked?.val && isThere && !isNew) customer.cardChoice = picked
  }

  protected sendAddressChange(
    change: AddressChange,
    _customer: unknown,
    address: AddressRecord,
    params?: object,
  ) {
    return withErrorMessage(ADDRESS_CALLS[change](address, params))
  }

  protected sendPhoneNumber(_customer: unknown, number: string) {
    return withErrorMessage(call('Cart_customerPhoneChange', { number }))
  }

  logout() {
    return call('Cart_customerLogout')
  }
}

/**
 * The remote call for each kind of change. The edited fields are sent as `isDefault`, because other windows
 * expect this name. It is from a time when shoppers could only change which address was the default one.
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
