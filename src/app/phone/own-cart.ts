import { customerService } from '../../shopper/customer-service'
import { orderShell } from './order-shell'
import { currentStore } from './store-in-app'

/** Brings what its shopper has left at the app's store into the cart, whoever signs in and wherever. */
export function ownCart() {
  const shopper = customerService()
  const store = currentStore()
  const { owner } = orderShell()
  let storeId = ''
  /** Nobody can leave something in a cart, too. */
  let whose: string | undefined

  const follow = () => {
    const { id } = store.merchant
    if (!id) return
    const isOtherStore = id !== storeId
    storeId = id
    // A cart holds one store's bottles.
    if (isOtherStore) owner.setMerchant(id)

    const before = whose
    const isKnown = shopper.whoIsIt() !== 'not known yet'
    whose = isKnown ? (shopper.getCustomer()?.id ?? 'nobody') : undefined
    // A login that has run out takes nothing out of the cart, and brings nothing.
    const isOthers = whose !== before && (whose !== 'nobody' || !before)
    // Asked for before it is known who she is, it would be nobody's.
    if (isKnown && (isOtherStore || isOthers)) owner.load(id)
  }
  store.onChange(follow)
  shopper.onChange(follow)
}
