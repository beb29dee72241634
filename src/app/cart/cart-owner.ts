import { tracker } from '../../bridge/analytics/analytics-dispatcher'
import { widgetAnalytics } from '../../bridge/analytics/widget-analytics'
import type { CartContent, CartRequest } from '../../bridge/cart-calls'
import { isOutermost } from '../../bridge/page/main-window'
import { call } from '../../bridge/remote-function'
import type { WidgetEnd } from '../../bridge/widget-end'
import type { ProductRecord } from '../../client/records/product'
import type { OfferType } from '../../client/records/search'
import { messages } from '../../common/message-service'
import { Cart } from '../../models/cart'
import { cartPosts, stateOf } from '../../models/cart-posts'
import { beforeSignIn, isSigningIn } from '../../models/signing-in'
import { changed } from '../../tools/changes'
import { unheard } from '../../tools/unheard'
import { until } from '../../tools/until'
import { within } from '../../tools/within'
import { answerCartCalls } from './answer-cart-calls'
import { CartTabs } from './cart-tabs'
import { linesFor } from './former-shopper'
import { keepWishes } from './keep-wishes'
import { KeptCarts } from './kept-carts'
import { LeftCarts } from './left-carts'

/** Nobody who needs the stored cart, too, waits longer for it. */
const STORED_WITHIN = 5_000

/** Over a network that is slower than that nobody can sign out, either. */
const ARRIVED_WITHIN = 30_000

/** After so long without a change here she may have put something in on another device. */
const KNOWN_FOR = 10_000

type Told = 'addToCart' | 'removeFromCart'

export interface CartScreens {
  /** Resolves once the way there has begun. */
  goToCheckout(): Promise<void>
  /** The cart is for another store from now on. */
  storeChanged(merchantId: string): void
  useCoupon(name: string): void
}

/**
 * The one cart of a site or of the phone app. All other windows and views have a copy of it: what they
 * want to change they ask for here, and what came of it they hear in the whole cart's new content.
 */
export class CartOwner {
  cart = new Cart('delivery')
  /** For whoever needs to know all that is in the cart, while the stored one is on its way. */
  loading?: Promise<unknown>
  /** The store whose cart this is, also while nothing is in it. */
  storeId = ''
  private readonly tabs = new CartTabs(this)
  readonly kept = new KeptCarts()
  private readonly left = new LeftCarts(this.kept)
  /** When this page knew last what is in the stored cart. */
  private knownAt = 0

  constructor(
    private readonly wire: WidgetEnd<'Cart'>,
    private readonly screens: CartScreens,
  ) {
    cartPosts().onSend = beforeSignIn
    this.cart.onChange(cart => {
      this.cart = cart
      this.kept.follow(cart)
      this.tellViews()
    })
  }

  changedElsewhere() {
    this.kept.markRestored(this.cart.merchantId)
    this.tellViews()
  }

  private tellViews() {
    unheard(call('Cart_cartContentChanged', this.content, isOutermost()))
  }

  get content(): CartContent {
    const { cart } = this
    return {
      products: cart.getProductsList(),
      sub_total: cart.getSubTotal(),
      offer_type: cart.offer_type,
      merchant_id: cart.merchantId || this.storeId,
    }
  }

  /** From now on this window answers for the cart. */
  answer() {
    answerCartCalls(this, this.wire, this.screens)
  }

  addOrRemove(product: ProductRecord, quantity = 0): Promise<CartContent> {
    return quantity > 0 ? this.add({ product, quantity }) : this.remove(product)
  }

  /** A refusal is told in every window: any of them may have asked. */
  async add(request: CartRequest): Promise<CartContent> {
    const refusal = await this.put(request)
    if (refusal) {
      const { name, message } = refusal
      const error = { name, message }
      unheard(
        this.wire.makeCall('addToCart_Error', {
          error,
          params: request,
          errorType: name || 'error',
        }),
      )
      messages().error(message)
    }
    return this.content
  }

  /** Answers why the cart doesn't take it, for whoever says so in a way of its own. */
  async put({ product, quantity }: CartRequest): Promise<Error | undefined> {
    this.catchUp(product)
    try {
      this.cart.addProduct(product, quantity)
      this.tell('addToCart', product, quantity)
    } catch (refusal) {
      console.error('addToCart error:', refusal)
      return refusal as Error
    }
  }

  async remove(product: ProductRecord): Promise<CartContent> {
    this.catchUp()
    try {
      this.cart.removeProduct(product)
      this.tell('removeFromCart', product)
    } catch (failure) {
      console.error('removeFromCart error:', failure)
    }
    return this.content
  }

  private tell(change: Told, product: ProductRecord, quantity = 1) {
    this.tabs.tell(product)
    widgetAnalytics.trackEvent('Product', change, product.name)
    const { option } = product
    if (option) tracker()[change]({ ...product, quantity, option })
    this.tellPage(change, product)
  }

  /** Only a merchant's page has something around us; without one the call would come back to us. */
  private tellPage(change: Told, product: ProductRecord) {
    if (!isOutermost()) unheard(this.wire.makeCall(change, product))
  }

  /**
   * Who shops here from now on. What was put in before she signed in is hers, and what is in the cart of
   * somebody who is not signed in any more stays there, but not for the next one: gifts, notes and tips
   * go with the bottles.
   */
  isFor(shopperId?: string) {
    const { shopperId: before } = cartPosts()
    if (before === shopperId) return
    if (before) {
      this.left.stop()
      this.kept.forget()
      this.kept.former = { whose: before, units: this.cart.getCartItems() }
    }
    cartPosts().isFor(shopperId)
    if (!shopperId) return
    this.left.store(this.storeId)
    const { cart, kept } = this
    const { former } = kept
    kept.former = undefined
    if (!former || former.whose === shopperId) return
    const { merchantId: merchant_id } = cart
    const products = linesFor(shopperId, cart.getProductsList(), former)
    cart.clear()
    this.restore({ products, merchant_id })
  }

  /** For whoever signs out: what she has put in last is still to get into her account. */
  arrived(): Promise<void> {
    return until(() => !this.isMissing, ARRIVED_WITHIN)
  }

  private get isMissing(): boolean {
    const { isAwaited, isChanged } = this.cart.stored
    const isNew = isAwaited && (isChanged || !this.cart.isCartEmpty())
    return isNew || this.left.isMissing || cartPosts().isAnyMissing
  }

  /** The next shopper at this device finds an empty cart. */
  signedOut() {
    const { storeId, cart } = this
    const [line] = cart.getCartItems()
    cart.clear()
    this.setMerchant(storeId)
    // Where cookies are kept, the backend's guest carts still have what was put in before the sign-in.
    const guestLines = { ...(line && { [storeId]: line }), ...this.kept.takeGuestLines() }
    for (const [id, line] of Object.entries(guestLines))
      void cartPosts().send(id, stateOf(line, []))
  }

  /** For whoever changes the store: its cart begins empty. */
  setMerchant(merchantId: string) {
    this.storeId = merchantId
    this.knownAt = 0
    this.kept.leave(this.cart)
    this.cart.clear()
    this.screens.storeChanged(merchantId)
    unheard(this.wire.makeCall('merchantSet', merchantId))
  }

  restore({ products = [], offer_type, merchant_id }: CartContent) {
    const { cart } = this
    if (!cart.isCartEmpty() || !merchant_id) return
    cart.offer_type = offer_type ?? cart.offer_type
    for (const product of products) cart.addProduct(product, Number(product.quantity), true)
    this.storeId = merchant_id
    this.kept.markRestored(merchant_id)
    this.screens.storeChanged(merchant_id)
    cart.notifyChange()
  }

  /** Brings what the shopper left in the cart of this store. */
  load(merchantId: string) {
    this.storeId = merchantId
    widgetAnalytics.trackEvent('Cart', 'loadFromRemote', merchantId)
    this.screens.storeChanged(merchantId)
    this.loadStored(merchantId)
  }

  private loadStored(merchantId: string) {
    this.knownAt = Date.now()
    this.left.stop([merchantId])
    this.left.store(merchantId)
    const kept = this.kept.bringBack(merchantId, () => this.cart)
    const stored = this.cart.loadFromRemote(merchantId, kept)
    void kept.then(lines => {
      for (const line of lines) this.tabs.tell(line)
    })
    void stored.then(lines => {
      if (lines) this.tabs.tellFound(lines)
      // What the cart has beside the stored one is on its way by then.
      this.kept.follow(this.cart)
    })
    const loading = within(STORED_WITHIN, stored).then(() => {
      if (this.loading === loading) this.loading = undefined
      changed()
    })
    this.loading = loading
    this.kept.follow(this.cart)
  }

  /**
   * A change is stored with the whole cart, in place of all that is there by now: what another device has
   * put in, or what has been in the account of somebody who is just signing in.
   */
  private catchUp(product?: ProductRecord) {
    const { storeId } = this
    const isOld = Date.now() > this.knownAt + KNOWN_FOR || isSigningIn()
    // A page may have named no store before the first bottle: then the bottle's own store counts.
    const firstId = this.cart.merchantId || product?.option?.merchant_id
    if (!storeId && firstId) this.load(firstId)
    else if (isOld && storeId && !this.cart.stored.isAwaited) this.loadStored(storeId)
    this.knownAt = Date.now()
  }

  /** An empty cart changes its type without a word. The others become another cart. */
  setOfferType(type: OfferType) {
    const { cart } = this
    if (cart.offer_type === type) return
    if (cart.isCartEmpty()) cart.offer_type = type
    else {
      this.catchUp()
      keepWishes(cart, Cart.fromOldCart(type, cart))
    }
  }
}
