import { isOutermost } from '../bridge/page/main-window'
import { call, register } from '../bridge/remote-function'
import type { CustomerAction, RemoteCustomer } from '../bridge/remote-functions'
import type { AddressRecord } from '../client/records/address'
import { isBlank } from '../tools/is-blank'
import { service } from '../tools/service'
import type { CustomerCopy } from './customer-account'
import { PaymentMethod } from './payment-method'

/** Who shops here: nothing while that is not known, null when it is nobody. */
export type KnownCustomer =
  (Partial<Omit<CustomerCopy, 'creditCards'>> & { creditCards?: PaymentMethod[] }) | null
type Listener = (customer: KnownCustomer) => void

/**
 * What a window knows of the shopper, who belongs to the one window that signs her in. It changes
 * nothing itself: it asks the owner, and what came of it arrives with the changed customer.
 */
export class CustomerStore {
  /** Whether what this window shows may have come for somebody else than who is here now. */
  hasChanged = false
  private customer?: KnownCustomer
  private readonly listeners = new Set<Listener>()

  constructor() {
    // Whoever starts late would otherwise know nobody until the next change.
    call('Customer_getCustomer').then(
      customer => this.customer === undefined && this.take(customer),
      () => {},
    )
    register('Customer_CustomerChanged', async customer => this.take(customer))
  }

  getCustomer(): KnownCustomer | undefined {
    return this.customer
  }

  /** Tells of every later arrival, not of the customer that is known already. Returns its end. */
  onCustomerChange(listener: Listener): () => void {
    this.listeners.add(listener)
    return () => this.listeners.delete(listener)
  }

  /** Has the owner ask again what the shopper has at a store. */
  reloadMerchantData(id: string) {
    return this.dispatch({ action_name: 'reloadMerchantData', action_params: { id } })
  }

  /** The new address comes with the changed customer, and as `Customer_CustomerAddressAdded`. */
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
    return call('Customer_dispatchAction', action, isOutermost())
  }

  private take(customer: RemoteCustomer | null | undefined) {
    // An owner that does not know yet says so with an empty record.
    if (customer && isBlank(customer)) return
    const { creditCards, ...copy } = (customer ?? {}) as Partial<CustomerCopy>
    const cards = creditCards?.map(card => new PaymentMethod(card))
    const known = customer ? { ...copy, ...(cards && { creditCards: cards }) } : null
    if (this.customer !== undefined && this.customer?.id !== known?.id) this.hasChanged = true
    this.customer = known
    for (const listener of this.listeners) listener(known)
  }
}

export const customerStore = service(() => new CustomerStore())
