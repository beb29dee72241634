import { customerService } from '../../shopper/customer-service'
import { orderShell } from './order-shell'
import { currentStore } from './store-in-app'

/** The cart holds what its shopper has left at the app's store, whoever signs in or out there. */
export function ownCart() {
  const shopper = customerService()
  const store = currentStore()
  const { owner } = orderShell()
  let storeId = ''
  /** Nobody can leave something in a cart, too. */
  let whose: string | undefined

  const follow = () => {
    const { id } = store.merchant
    const isKnown = shopper.whoIsIt() !== 'not known yet'
    const now = isKnown ? (shopper.getCustomer()?.id ?? 'nobody') : undefined
    if (!id || (id === storeId && now === whose)) return
    const isOthers = id !== storeId || (whose !== undefined && whose !== 'nobody')
    storeId = id
    whose = now
    if (isOthers) owner.setMerchant(id)
    // Asked for before that, it would be nobody's.
    if (isKnown) owner.load(id)
  }
  store.onChange(follow)
  shopper.onChange(follow)
}
