import type { CartItem } from '../../models/cart-item'
import { cartPosts } from '../../models/cart-posts'
import { customerService } from '../../shopper/customer-service'
import { service } from '../../tools/service'
import { linesWithout } from '../checkout/take-ordered'
import { orderShell } from './order-shell'
import { currentStore } from './store-in-app'

/** Brings what its shopper has left at the app's store into the cart, whoever signs in and wherever. */
class OwnCart {
  private storeId = ''
  /** Whose account it is; nothing, while it is nobody's or not known yet. */
  private whose?: string
  private isKnown = false
  /** What is in the cart of somebody who is not signed in any more: it waits for her alone. */
  private waiting?: { whose: string; lines: readonly CartItem[] }

  start() {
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
    if (isOtherStore) this.empty()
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
    const { owner } = orderShell()
    if (before) {
      const lines = owner.cart.getProductsList().map(line => ({ ...line }))
      this.waiting = { whose: before, lines }
    }
    // A login that has run out takes nothing out of the cart, and brings nothing.
    if (!this.whose) return false
    if (this.waiting && this.waiting.whose !== this.whose) {
      // What was put in before she signed in is hers.
      const products = linesWithout(this.waiting.lines, owner.cart.getProductsList())
      this.empty()
      owner.restore({ products, merchant_id: this.storeId })
    }
    this.waiting = undefined
    return true
  }

  /** What waits for somebody is in her account, and not kept for whoever comes back here. */
  private empty() {
    const { owner } = orderShell()
    if (this.waiting) owner.cart.clear()
    this.waiting = undefined
    owner.setMerchant(this.storeId)
  }

  /** For whoever signs out: what she has put in last is still to get into her account. */
  async stored() {
    await orderShell().storedCart
    await cartPosts().arrived()
  }

  /** Whoever uses the phone next finds an empty cart. */
  signedOut() {
    orderShell().owner.cart.clear()
    this.empty()
    // Where the phone keeps its cookies, nobody's cart still has what she put in before she signed in.
    void cartPosts().send(this.storeId, { actions: [], items: [] })
  }
}

export const ownCart = service(() => new OwnCart())
