import { call, register } from '../../bridge/remote-function'
import type { CustomerAction, RemoteCustomer } from '../../bridge/remote-functions'
import type { AddressRecord } from '../../client/records/address'
import { PaymentMethod } from '../../models/payment-method'
import { isBlank } from '../../tools/is-blank'
import { service } from '../../tools/service'

type Customer = RemoteCustomer & { creditCards?: PaymentMethod[]; default_address?: AddressRecord }
type Listener = (customer: Customer | undefined) => void

/** Who shops here, as the window that signs shoppers in tells it. */
export class ElementsCustomerStore {
  private customer?: Customer
  private readonly listeners = new Set<Listener>()

  constructor() {
    call('Customer_getCustomer').then(
      customer => this.take(customer),
      () => {}, // The next change brings the customer.
    )
    register('Customer_CustomerChanged', async customer => this.take(customer))
  }

  /** Nobody, until the first answer and after a sign-out. */
  getCustomer(): Customer | undefined {
    return this.customer
  }

  /** Tells of every later arrival, not of the customer that is known already. Returns its end. */
  onChange(listener: Listener): () => void {
    this.listeners.add(listener)
    return () => this.listeners.delete(listener)
  }

  /** The new address comes with the changed customer, and as `Customer_CustomerAddressAdded`. */
  addDeliveryAddress(address: AddressRecord) {
    return this.dispatch({ action_name: 'addDeliveryAddress', action_params: { address } })
  }

  addCreditCard(nonce: string) {
    return this.dispatch({ action_name: 'addCreditCard', action_params: { nonce } })
  }

  private dispatch(action: CustomerAction) {
    return call('Customer_dispatchAction', action)
  }

  private take(customer: RemoteCustomer | null | undefined) {
    // Owners send an empty record for nobody, too.
    this.customer = isBlank(customer) ? undefined : (customer as Customer)
    const { creditCards } = this.customer ?? {}
    if (creditCards) this.customer!.creditCards = creditCards.map(card => new PaymentMethod(card))
    for (const listener of this.listeners) listener(this.customer)
  }
}

export const customerStore = service(() => new ElementsCustomerStore())
