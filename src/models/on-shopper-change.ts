import { connectTabs } from '../tools/connect-tabs'
import { customerStore } from './customer-store'

type Listener = (isInOtherTab: boolean) => void

const listeners = new Set<Listener>()
/** Makes the listeners hear of each sign-in and sign-out. Only the first call has an effect. */
let startWatchingShopper = () => {
  startWatchingShopper = () => {}
  const customers = customerStore()
  const notify = (isInOtherTab: boolean) => {
    for (const listener of listeners) listener(isInOtherTab)
  }
  let shopperId = customers.getCustomer()?.id
  customers.onCustomerChange(customer => {
    const before = shopperId
    shopperId = customer?.id
    if (shopperId !== before) notify(false)
  })
  connectTabs('pellmora-customer', () => notify(true))
}

/**
 * Calls the listener when a shopper may have signed in or out, in this tab or in another one: data of the
 * former shopper must not be shown to the next. Returns a function that stops the listener.
 */
export function onShopperChange(listener: Listener): () => void {
  startWatchingShopper()
  listeners.add(listener)
  return () => listeners.delete(listener)
}
