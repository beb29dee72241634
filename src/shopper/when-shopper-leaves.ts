import { customerStore } from '../models/customer-store'

/** For what a shopper has typed and nobody after her may find. Returns its end. */
export function whenShopperLeaves(forget: () => void): () => void {
  const store = customerStore()
  let id = store.getCustomer()?.id
  return store.onCustomerChange(customer => {
    if (id && customer?.id !== id) forget()
    id = customer?.id
  })
}
