import type { CartContent } from '../../bridge/cart-calls'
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
  /** By store, what nobody has left there: the account of whoever signs in elsewhere lacks it. */
  const left = new Map<string, CartContent>()

  const goTo = (id: string) => {
    const { products, merchant_id } = owner.content
    if (whose === 'nobody') left.set(storeId, { products, merchant_id })
    storeId = id
    // A cart holds one store's bottles.
    owner.setMerchant(id)
    if (whose !== 'nobody') owner.restore(left.get(id) ?? {})
    left.delete(id)
  }

  const follow = () => {
    const { id } = store.merchant
    if (!id) return
    const isOtherStore = id !== storeId
    if (isOtherStore) goTo(id)

    const before = whose
    const isKnown = shopper.whoIsIt() !== 'not known yet'
    whose = isKnown ? (shopper.getCustomer()?.id ?? 'nobody') : undefined
    if (before && whose === 'nobody' && before !== whose) left.clear()
    // A login that has run out takes nothing out of the cart, and brings nothing.
    const isOthers = whose !== before && (whose !== 'nobody' || !before)
    // Asked for before it is known who she is, it would be nobody's.
    if (isKnown && (isOtherStore || isOthers)) owner.load(id)
  }
  store.onChange(follow)
  shopper.onChange(follow)
}
