import { customerStore } from '../models/customer-store'
import { betweenTabs } from '../tools/between-tabs'

/**
 * Tells when somebody else may be signed in than before, in whatever window that happened: what the
 * page has of the last shopper is not for the next one. Returns its end.
 */
export function onOtherShopper(hear: () => void): () => void {
  const store = customerStore()
  let isOver = false
  let known = store.getCustomer()?.id
  const stop = store.onCustomerChange(customer => {
    const before = known
    known = customer?.id
    if (known !== before) hear()
  })
  betweenTabs('pellmora-customer', () => isOver || hear())
  return () => {
    isOver = true
    stop()
  }
}
