import { listenToTabs } from '../tools/listen-to-tabs'
import { customerStore } from './customer-store'

type Listener = (isInOtherTab: boolean) => void

const listeners = new Set<Listener>()
let begin = () => {
  begin = () => {}
  const store = customerStore()
  const tell = (isInOtherTab: boolean) => {
    for (const hear of listeners) hear(isInOtherTab)
  }
  let known = store.getCustomer()?.id
  store.onCustomerChange(customer => {
    const before = known
    known = customer?.id
    if (known !== before) tell(false)
  })
  listenToTabs('pellmora-customer', () => tell(true))
}

/**
 * Tells when somebody else may be signed in than before, in whatever window that happened: what the
 * page has of the last shopper is not for the next one. Returns its end.
 */
export function onShopperChange(hear: Listener): () => void {
  begin()
  listeners.add(hear)
  return () => listeners.delete(hear)
}
