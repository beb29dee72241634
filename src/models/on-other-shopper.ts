import { betweenTabs } from '../tools/between-tabs'
import { customerStore } from './customer-store'

const listeners = new Set<() => void>()
let begin = () => {
  begin = () => {}
  const store = customerStore()
  const tell = () => {
    for (const hear of listeners) hear()
  }
  let known = store.getCustomer()?.id
  store.onCustomerChange(customer => {
    const before = known
    known = customer?.id
    if (known !== before) tell()
  })
  betweenTabs('pellmora-customer', tell)
}

/**
 * Tells when somebody else may be signed in than before, in whatever window that happened: what the
 * page has of the last shopper is not for the next one. Returns its end.
 */
export function onOtherShopper(hear: () => void): () => void {
  begin()
  listeners.add(hear)
  return () => listeners.delete(hear)
}
