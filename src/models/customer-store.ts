import { isOurOutermostWindow } from '../bridge/page/main-window'
import { call, register } from '../bridge/remote-function'
import type { CustomerAction, CustomerData } from '../bridge/remote-functions'
import type { AddressRecord } from '../client/records/address'
import { isBlank } from '../tools/is-blank'
import { lazyService } from '../tools/lazy-service'
import type { CustomerCopy } from './customer-account'
import { PaymentMethod } from './payment-method'

/** The signed-in shopper; null if nobody is signed in. */
export type CustomerOrNull =
  (Partial<Omit<CustomerCopy, 'creditCards'>> & { creditCards?: PaymentMethod[] }) | null
type Listener = (customer: CustomerOrNull) => void

/**
 * A copy of the signed-in shopper's account. To change the account, this sends requests to the window that
 * keeps it, which then sends the changed account to all other windows.
 */
export class CustomerStore {
  /**
   * Whether a shopper has signed in or out since this window started. Products that were loaded before may then
   * be marked as the former shopper's favourites.
   */
  hasShopperChanged = false
  /** Undefined until it is known whether somebody is signed in. */
  private customer?: CustomerOrNull
  private readonly listeners = new Set<Listener>()

  constructor() {
    // Without this call, a window that starts late would know the customer only after the next change.
    call('Customer_getCustomer').then(
      customer => this.customer === undefined && this.receiveCustomer(customer),
      () => {},
    )
    register('Customer_CustomerChanged', async customer => this.receiveCustomer(customer))
  }

  getCustomer(): CustomerOrNull | undefined {
    return this.customer
  }

  /** Calls the listener at each change from now on. Returns a function that stops it. */
  onCustomerChange(listener: Listener): () => void {
    this.listeners.add(listener)
    return () => this.listeners.delete(listener)
  }

  /** Requests the shopper's current credit at a store. */
  reloadMerchantData(id: string) {
    return this.dispatch({ action_name: 'reloadMerchantData', action_params: { id } })
  }

  /** The returned promise doesn't give the new address: `onCustomerChange` reports the changed account. */
  addDeliveryAddress(address: AddressRecord) {
    return this.dispatch({ action_name: 'addDeliveryAddress', action_params: { address } })
  }

  addCreditCard(nonce: string) {
    return this.dispatch({ action_name: 'addCreditCard', action_params: { nonce } })
  }

  changePhoneNumber(number: string) {
    return this.dispatch({ action_name: 'changePhoneNumber', action_params: { number } })
  }

  private dispatch(action: CustomerAction) {
    return call('Customer_dispatchAction', action, isOurOutermostWindow())
  }

  private receiveCustomer(customer: CustomerData | null | undefined) {
    // An empty record means that it isn't known yet whether somebody is signed in.
    if (customer && isBlank(customer)) return
    const { creditCards, ...copy } = (customer ?? {}) as Partial<CustomerCopy>
    const cards = creditCards?.map(card => new PaymentMethod(card))
    const known = customer ? { ...copy, ...(cards && { creditCards: cards }) } : null
    if (this.customer !== undefined && this.customer?.id !== known?.id)
      this.hasShopperChanged = true
    this.customer = known
    for (const listener of this.listeners) listener(known)
  }
}

export const customerStore = lazyService(() => new CustomerStore())
