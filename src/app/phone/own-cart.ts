import type { CartItem } from '../../models/cart-item'
import { cartPosts } from '../../models/cart-posts'
import { placement } from '../../models/placement'
import { customerService } from '../../shopper/customer-service'
import { service } from '../../tools/service'
import { within } from '../../tools/within'
import { linesWithout } from '../checkout/take-ordered'
import { LeftCarts } from './left-carts'
import { orderShell } from './order-shell'
import { currentStore } from './store-in-app'

/** A bad line keeps nobody signed in. */
const STORED_WITHIN = 5_000

/** Brings what its shopper has left at the app's store into the cart, whoever signs in and wherever. */
class OwnCart {
  private storeId = ''
  /** Whose account it is; nothing, while it is nobody's or not known yet. */
  private whose?: string
  private isKnown = false
  /** What somebody has left in the cart who is not signed in any more: it waits for her alone. */
  private waiting?: { whose: string; lines: readonly CartItem[] }
  private readonly left = new LeftCarts()

  start() {
    currentStore().onChange(() => this.follow())
    customerService().onChange(() => this.follow())
  }

  private follow() {
    const { id } = currentStore().merchant
    if (!id) return
    const isOtherStore = id !== this.storeId
    if (isOtherStore) this.goTo(id)
    const isOthers = this.know()
    // Asked for before it is known who she is, it would be nobody's.
    if (this.isKnown && (isOtherStore || isOthers)) orderShell().owner.load(id)
  }

  /** Finds out who shops here, and answers whether a cart comes with that. */
  private know(): boolean {
    const shopper = customerService()
    const { whose: before, isKnown: wasKnown } = this
    this.isKnown = shopper.whoIsIt() !== 'not known yet'
    this.whose = this.isKnown ? shopper.getCustomer()?.id : undefined
    if (this.whose === before) return this.isKnown !== wasKnown
    if (before) this.waiting = { whose: before, lines: orderShell().sdkCart.getProductsList() }
    // A login that has run out takes nothing out of the cart, and brings nothing.
    if (!this.whose) return false
    this.welcome(this.whose)
    return true
  }

  /** What was put in before she signed in is hers, also at other stores. */
  private welcome(whose: string) {
    const { owner } = orderShell()
    if (this.waiting && this.waiting.whose !== whose) {
      const products = linesWithout(this.waiting.lines, owner.cart.getProductsList())
      owner.setMerchant(this.storeId)
      owner.restore({ products, merchant_id: this.storeId })
    }
    this.waiting = undefined
    this.left.storeFor(whose)
  }

  private goTo(id: string) {
    const { owner } = orderShell()
    const { whose } = this
    // What has been ordered may be bought, and is not put in again.
    const isOrdered = whose && placement().state(whose, this.storeId) !== 'ready'
    if (!whose) this.left.leave(owner.content, { whose: this.waiting?.whose, isVisitors: true })
    else if (owner.cart.isUnstored && !isOrdered)
      this.left.leave(owner.content, { whose, isVisitors: false })
    if (whose) this.left.storeFor(whose)
    this.storeId = id
    // A cart holds one store's bottles.
    owner.setMerchant(id)
    const left = this.left.take(id, whose)
    owner.restore(left?.content ?? {})
    this.waiting =
      left?.whose && !whose ? { whose: left.whose, lines: owner.cart.getProductsList() } : undefined
  }

  /** For whoever signs out: what she has put in last is still to get into her account. */
  async stored() {
    await within(STORED_WITHIN, Promise.all([orderShell().storedCart, this.left.stored]))
    await cartPosts.arrived()
  }

  /** Whoever uses the phone next finds an empty cart. */
  signedOut() {
    this.left.signedOut()
    this.waiting = undefined
    orderShell().owner.setMerchant(this.storeId)
    // Where the phone keeps its cookies, nobody's cart still has what she put in before she signed in.
    cartPosts.send(this.storeId, { actions: [], items: [] })
  }
}

export const ownCart = service(() => new OwnCart())
