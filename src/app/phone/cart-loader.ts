import { customerService } from '../../shopper/customer-service'
import { service } from '../../tools/service'
import { orderShell } from './order-shell'
import { currentStore } from './store-in-app'

/** Brings what its shopper has left at the app's store into the cart, whoever signs in and wherever. */
class CartLoader {
  private storeId = ''
  /** Whose account it is; nothing, while it is nobody's or not known yet. */
  private whose?: string
  private isKnown = false

  startFollowing() {
    currentStore().onChange(() => this.follow())
    customerService().onChange(() => this.follow())
  }

  private follow() {
    const { id } = currentStore().merchant
    if (!id) return
    const { owner } = orderShell()
    const isOtherStore = id !== this.storeId
    this.storeId = id
    // A cart holds one store's bottles.
    if (isOtherStore) owner.setMerchant(id)
    const isOthers = this.know()
    // Asked for before it is known who she is, it would be nobody's.
    if (this.isKnown && (isOtherStore || isOthers)) owner.load(id)
  }

  /** Finds out who shops here, and answers whether a cart comes with that. */
  private know(): boolean {
    const shopper = customerService()
    const { whose: before, isKnown: wasKnown } = this
    this.isKnown = shopper.whoIsIt() !== 'not known yet'
    this.whose = this.isKnown ? shopper.getCustomer()?.id : undefined
    if (this.whose === before) return this.isKnown !== wasKnown
    // A login that has run out takes nothing out of the cart, and brings nothing.
    return Boolean(this.whose)
  }
}

export const cartLoader = service(() => new CartLoader())
