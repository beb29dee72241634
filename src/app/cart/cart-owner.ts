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
import { cartPosts, wholeCartChange } from '../../models/cart-posts'
import { delaySignInUntil, isSigningIn } from '../../models/signing-in'
import { announceChange } from '../../tools/changes'
import { inBackground } from '../../tools/in-background'
import { waitUntil } from '../../tools/wait-until'
import { withTimeout } from '../../tools/with-timeout'
import { answerCartCalls } from './answer-cart-calls'
import { CartTabs } from './cart-tabs'
import { copyOrderDetails } from './copy-order-details'
import { DeviceCarts } from './device-carts'
import { linesWithoutFormer } from './former-shopper'
import { OtherStoreCarts } from './other-store-carts'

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
  readonly deviceCarts = new DeviceCarts()
  private readonly left = new OtherStoreCarts(this.deviceCarts)
  /** When this page knew last what is in the stored cart. */
  private knownAt = 0

  constructor(
    private readonly wire: WidgetEnd<'Cart'>,
    private readonly screens: CartScreens,
  ) {
    cartPosts().onSend = delaySignInUntil
    this.cart.onChange(cart => {
      this.cart = cart
      this.deviceCarts.updateFrom(cart)
      this.tellViews()
    })
  }

  changedElsewhere() {
    this.deviceCarts.markRestored(this.cart.merchantId)
    this.tellViews()
  }

  private tellViews() {
    inBackground(call('Cart_cartContentChanged', this.content, isOutermost()))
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
  answerCalls() {
    answerCartCalls(this, this.wire, this.screens)
  }

  addOrRemove(product: ProductRecord, quantity = 0): Promise<CartContent> {
    return quantity > 0 ? this.add({ product, quantity }) : this.remove(product)
  }

  /** A refusal is told in every window: any of them may have asked. */
  async add(request: CartRequest): Promise<CartContent> {
    const refusal = await this.tryToAdd(request)
    if (refusal) {
      const { name, message } = refusal
      const error = { name, message }
      inBackground(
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
  async tryToAdd({ product, quantity }: CartRequest): Promise<Error | undefined> {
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
    this.tabs.sendLine(product)
    widgetAnalytics.trackEvent('Product', change, product.name)
    const { option } = product
    if (option) tracker()[change]({ ...product, quantity, option })
    this.tellPage(change, product)
  }

  /** Only a merchant's page has something around us; without one the call would come back to us. */
  private tellPage(change: Told, product: ProductRecord) {
    if (!isOutermost()) inBackground(this.wire.makeCall(change, product))
  }

  /**
   * Who shops here from now on. What was put in before she signed in is hers, and what is in the cart of
   * somebody who is not signed in any more stays there, but not for the next one: gifts, notes and tips
   * go with the bottles.
   */
  setShopper(shopperId?: string) {
    const { shopperId: before } = cartPosts()
    if (before === shopperId) return
    if (before) {
      this.left.stop()
      this.deviceCarts.removeAll()
      this.deviceCarts.former = { whose: before, units: this.cart.getCartItems() }
    }
    cartPosts().setShopper(shopperId)
    if (!shopperId) return
    this.left.saveToAccount(this.storeId)
    const { cart, deviceCarts } = this
    const { former } = deviceCarts
    deviceCarts.former = undefined
    if (!former || former.whose === shopperId) return
    const { merchantId: merchant_id } = cart
    const products = linesWithoutFormer(shopperId, cart.getProductsList(), former)
    cart.clear()
    this.restore({ products, merchant_id })
  }

  /** For whoever signs out: what she has put in last is still to get into her account. */
  waitUntilSaved(): Promise<void> {
    return waitUntil(() => !this.isMissing, ARRIVED_WITHIN)
  }

  private get isMissing(): boolean {
    const { isLoading, isChanged } = this.cart.stored
    const isNew = isLoading && (isChanged || !this.cart.isCartEmpty())
    return isNew || this.left.hasUnsavedChanges || cartPosts().hasAnyUnsavedChanges
  }

  /** The next shopper at this device finds an empty cart. */
  clearAfterSignOut() {
    const { storeId, cart } = this
    const [line] = cart.getCartItems()
    cart.clear()
    this.setMerchant(storeId)
    // Where cookies are kept, the backend's guest carts still have what was put in before the sign-in.
    const guestLines = { ...(line && { [storeId]: line }), ...this.deviceCarts.takeGuestLines() }
    for (const [id, line] of Object.entries(guestLines))
      void cartPosts().send(id, wholeCartChange(line, []))
  }

  /** For whoever changes the store: its cart begins empty. */
  setMerchant(merchantId: string) {
    this.storeId = merchantId
    this.knownAt = 0
    this.deviceCarts.leaveStore(this.cart)
    this.cart.clear()
    this.screens.storeChanged(merchantId)
    inBackground(this.wire.makeCall('merchantSet', merchantId))
  }

  restore({ products = [], offer_type, merchant_id }: CartContent) {
    const { cart } = this
    if (!cart.isCartEmpty() || !merchant_id) return
    cart.offer_type = offer_type ?? cart.offer_type
    for (const product of products) cart.addProduct(product, Number(product.quantity), true)
    this.storeId = merchant_id
    this.deviceCarts.markRestored(merchant_id)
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
    this.left.saveToAccount(merchantId)
    const kept = this.deviceCarts.restoreOnce(merchantId, () => this.cart)
    const stored = this.cart.loadFromRemote(merchantId, kept)
    void kept.then(lines => {
      for (const line of lines) this.tabs.sendLine(line)
    })
    void stored.then(lines => {
      if (lines) this.tabs.sendStoredLines(lines)
      // What the cart has beside the stored one is on its way by then.
      this.deviceCarts.updateFrom(this.cart)
    })
    const loading = withTimeout(STORED_WITHIN, stored).then(() => {
      if (this.loading === loading) this.loading = undefined
      announceChange()
    })
    this.loading = loading
    this.deviceCarts.updateFrom(this.cart)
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
    else if (isOld && storeId && !this.cart.stored.isLoading) this.loadStored(storeId)
    this.knownAt = Date.now()
  }

  /** An empty cart changes its type without a word. The others become another cart. */
  setOfferType(type: OfferType) {
    const { cart } = this
    if (cart.offer_type === type) return
    if (cart.isCartEmpty()) cart.offer_type = type
    else {
      this.catchUp()
      copyOrderDetails(cart, Cart.fromOldCart(type, cart))
    }
  }
}
