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
 * The cart's copy of the signed-in customer on a merchant's site, where the cart and the shopper's account
 * are in different frames. The cart sends each change to the account's frame, which saves it and sends the
 * changed customer back.
 */
export class CustomerWidgetService extends BaseCustomerService<CurrentCustomer> {
  /** The card last chosen in the account's frame, to notice when the shopper chooses another one there. */
  private lastReceivedCardToken?: string | null

  /** Called with each customer record from the account's frame, and without a record after a sign-out. */
  updateCustomer(customer?: CurrentCustomer) {
    if (customer) this.keepChosenCard(customer)
    this._customer = customer ?? null
    this.tellListeners()
  }

  /**
   * The account's frame doesn't know which card the shopper has chosen in the cart, so the cart keeps this
   * choice until the shopper deletes the card, or chooses or adds another one in their account.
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

const ADDRESS_CALLS: Record<
  AddressChangeName,
  (address: AddressRecord, params?: object) => Promise<unknown>
> = {
  addDeliveryAddress: (address, params) => call('Cart_addDeliveryAddress', { address, params }),
  addBillingAddress: (address, params) => call('Cart_addBillingAddress', { address, params }),
  // `isDefault` contains all edited fields. The account's frame expects them under this name.
  changeDeliveryAddress: (address, isDefault) =>
    call('Cart_editDeliveryAddress', { address, isDefault }),
  changeBillingAddress: (address, isDefault) =>
    call('Cart_editBillingAddress', { address, isDefault }),
  removeDeliveryAddress: address => call('Cart_removeDeliveryAddress', { address }),
  removeBillingAddress: address => call('Cart_removeBillingAddress', { address }),
}
