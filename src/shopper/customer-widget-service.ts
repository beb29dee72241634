import { call } from '../bridge/remote-function'
import type { AddressRecord } from '../client/records/address'
import type { CustomerCopy } from '../models/customer-account'
import {
  type AddressChangeName,
  BaseCustomerService,
  type CurrentCustomer,
} from './base-customer-service'
import { withErrorMessage } from './with-error-message'

/**
 * The signed-in customer, on the cart's page of a merchant's site. This page sends changes to the account
 * page, where shoppers sign in. The account page saves them, and sends the changed customer back.
 */
export class CustomerWidgetService extends BaseCustomerService<CurrentCustomer> {
  /** The token of the card that was chosen in the last customer record from the account page. */
  private lastReceivedCardToken?: string | null

  /**
   * Takes over the customer that the account page has sent. After a sign-out, `customer` is null or
   * undefined.
   */
  updateCustomer(customer?: CurrentCustomer) {
    if (customer) this.keepChosenCard(customer)
    this._customer = customer ?? null
    this.tellListeners()
  }

  /**
   * Writes into a received customer record which card the shopper has chosen on this page, because the
   * account page doesn't know that. Another card counts if the chosen card was deleted, or if the account
   * page has chosen a new card since.
   */
  private keepChosenCard(customer: Partial<CustomerCopy>) {
    const choiceHere = this._customer?.cardChoice
    const receivedToken = customer.cardChoice?.val
    const isNewChoice = receivedToken && receivedToken !== this.lastReceivedCardToken
    this.lastReceivedCardToken = receivedToken
    const hasCard = customer.creditCards?.some(({ token }) => token === choiceHere?.val)
    if (choiceHere?.val && hasCard && !isNewChoice) customer.cardChoice = choiceHere
  }

  protected saveAddressChange(
    change: AddressChangeName,
    _customer: unknown,
    address: AddressRecord,
    params?: object,
  ) {
    return withErrorMessage(ADDRESS_CALLS[change](address, params))
  }

  protected savePhoneNumber(_customer: unknown, number: string) {
    return withErrorMessage(call('Cart_customerPhoneChange', { number }))
  }

  logout() {
    return call('Cart_customerLogout')
  }
}

/**
 * The call to another window for each kind of change. The edited fields are sent as `isDefault`, because
 * other windows expect this name from a time when shoppers could only change which address is the default.
 */
const ADDRESS_CALLS: Record<
  AddressChangeName,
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
