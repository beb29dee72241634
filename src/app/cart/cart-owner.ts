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
import { CartBroadcast } from './cart-broadcast'
import { copyOrderDetails } from './copy-order-details'
import { DeviceCarts } from './device-carts'
import { linesWithoutFormer } from './former-shopper'
import { OtherStoreCarts } from './other-store-carts'

/** Timeout in ms of `loading`: after it, the stored cart may still load. */
const LOADING_TIMEOUT = 5_000

/** Timeout in ms of a sign-out that waits for the last changes. On a slower network it would fail, too. */
const SAVING_TIMEOUT = 30_000

/** In ms: if the last change here is longer ago, the stored cart may have changed on another device. */
const FRESH_FOR = 10_000

type LineChange = 'addToCart' | 'removeFromCart'

export interface CartScreens {
  /** Resolves once the screen has changed. */
  goToCheckout(): Promise<void>
  /** The cart belongs to this store from now on. */
  storeChanged(merchantId: string): void
  useCoupon(name: string): void
}

/**
 * The one cart of a site or of the phone app. All other windows and views show copies of it: they ask
 * the owner for changes, and after each change they get the whole content of the cart.
 */
export class CartOwner {
  cart = new Cart('delivery')
  /** Only while the stored cart is loading: settles when it is merged, or after a timeout. */
  loading?: Promise<unknown>
  /** The store to which the cart belongs, also while the cart is empty. */
  storeId = ''
  private readonly tabs = new CartBroadcast(this)
  readonly deviceCarts = new DeviceCarts()
  private readonly otherCarts = new OtherStoreCarts(this.deviceCarts)
  /** When this page last loaded or changed the stored cart. */
  private syncedAt = 0

  constructor(
    private readonly wire: WidgetEnd<'Cart'>,
    private readonly screens: CartScreens,
  ) {
    cartPosts().onSend = delaySignInUntil
    this.cart.onChange(cart => {
      // A new offer type replaces the cart, and the new one calls this, too.
      this.cart = cart
      this.deviceCarts.updateFrom(cart)
      this.sendContent()
    })
  }

  onTabChange() {
    this.deviceCarts.markRestored(this.cart.merchantId)
    this.sendContent()
  }

  private sendContent() {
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

  /** From now on this window answers the calls of all others about the cart. */
  answerCalls() {
    answerCartCalls(this, this.wire, this.screens)
  }

  addOrRemove(product: ProductRecord, quantity = 0): Promise<CartContent> {
    return quantity > 0 ? this.add({ product, quantity }) : this.remove(product)
  }

  /** If the cart refuses the product, the shopper reads why, and the merchant's page gets the error. */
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

  /** Answers why the cart refused the product, for callers that show this in their own way. */
  async tryToAdd({ product, quantity }: CartRequest): Promise<Error | undefined> {
    this.reloadIfOld(product)
    try {
      this.cart.addProduct(product, quantity)
      this.reportChange('addToCart', product, quantity)
    } catch (refusal) {
      console.error('addToCart error:', refusal)
      return refusal as Error
    }
  }

  async remove(product: ProductRecord): Promise<CartContent> {
    this.reloadIfOld()
    try {
      this.cart.removeProduct(product)
      this.reportChange('removeFromCart', product)
    } catch (failure) {
      console.error('removeFromCart error:', failure)
    }
    return this.content
  }

  private reportChange(change: LineChange, product: ProductRecord, quantity = 1) {
    this.tabs.sendLine(product)
    widgetAnalytics.trackEvent('Product', change, product.name)
    const { option } = product
    if (option) tracker()[change]({ ...product, quantity, option })
    this.notifySite(change, product)
  }

  /** Without a merchant's page around this window the call would come back to this window. */
  private notifySite(change: LineChange, product: ProductRecord) {
    if (!isOutermost()) inBackground(this.wire.makeCall(change, product))
  }

  /**
   * Another shopper is signed in from now on, or nobody. What a guest has put in belongs to the shopper
   * who signs in. When she signs out, the cart stays as it is, but the next shopper gets only what was
   * put in since: the bottles, gift details, notes and tip from before are cleared.
   */
  setShopper(shopperId?: string) {
    const { shopperId: previousId } = cartPosts()
    if (previousId === shopperId) return
    if (previousId) {
      this.otherCarts.stop()
      this.deviceCarts.removeAll()
      this.deviceCarts.former = { whose: previousId, units: this.cart.getCartItems() }
    }
    cartPosts().setShopper(shopperId)
    if (!shopperId) return
    this.otherCarts.saveToAccount(this.storeId)
    const { cart, deviceCarts } = this
    const { former } = deviceCarts
    deviceCarts.former = undefined
    if (!former || former.whose === shopperId) return
    const { merchantId: merchant_id } = cart
    const products = linesWithoutFormer(shopperId, cart.getProductsList(), former)
    cart.clear()
    this.restore({ products, merchant_id })
  }

  /** A sign-out waits for this: the shopper's last changes have to reach her account first. */
  waitUntilSaved(): Promise<void> {
    return waitUntil(() => !this.hasUnsavedChanges, SAVING_TIMEOUT)
  }

  private get hasUnsavedChanges(): boolean {
    const { isLoading, isChanged } = this.cart.stored
    const isNew = isLoading && (isChanged || !this.cart.isCartEmpty())
    return isNew || this.otherCarts.hasUnsavedChanges || cartPosts().hasAnyUnsavedChanges
  }

  /** The next shopper on this device begins with an empty cart. */
  clearAfterSignOut() {
    const { storeId, cart } = this
    const [line] = cart.getCartItems()
    cart.clear()
    this.setMerchant(storeId)
    // If the browser keeps cookies, the backend still has the guest's carts from before the sign-in. These
    // requests empty them.
    const guestLines = { ...(line && { [storeId]: line }), ...this.deviceCarts.takeGuestLines() }
    for (const [id, line] of Object.entries(guestLines))
      void cartPosts().send(id, wholeCartChange(line, []))
  }

  /** Begins an empty cart at another store. The first change loads the cart that is stored there. */
  setMerchant(merchantId: string) {
    this.storeId = merchantId
    this.syncedAt = 0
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

  /** Merges the stored cart of this store into the one on the screen. */
  load(merchantId: string) {
    this.storeId = merchantId
    widgetAnalytics.trackEvent('Cart', 'loadFromRemote', merchantId)
    this.screens.storeChanged(merchantId)
    this.loadStored(merchantId)
  }

  private loadStored(merchantId: string) {
    this.syncedAt = Date.now()
    this.otherCarts.stop([merchantId])
    this.otherCarts.saveToAccount(merchantId)
    const restored = this.deviceCarts.restoreOnce(merchantId, () => this.cart)
    const stored = this.cart.loadFromRemote(merchantId, restored)
    void restored.then(lines => {
      for (const line of lines) this.tabs.sendLine(line)
    })
    void stored.then(lines => {
      if (lines) this.tabs.sendStoredLines(lines)
      // Lines that the stored cart lacked have been posted. Until they arrive, the device keeps them.
      this.deviceCarts.updateFrom(this.cart)
    })
    const loading = withTimeout(LOADING_TIMEOUT, stored).then(() => {
      if (this.loading === loading) this.loading = undefined
      announceChange()
    })
    this.loading = loading
    this.deviceCarts.updateFrom(this.cart)
  }

  /**
   * Loads the stored cart before a change, if another device may have changed it, or if the shopper is just
   * signing in to her account. Each change is saved with the whole cart, and would erase what is there.
   */
  private reloadIfOld(product?: ProductRecord) {
    const { storeId } = this
    const isOld = Date.now() > this.syncedAt + FRESH_FOR || isSigningIn()
    // A page may add the first product before it names a store: then the product's store counts.
    const firstStoreId = this.cart.merchantId || product?.option?.merchant_id
    if (!storeId && firstStoreId) this.load(firstStoreId)
    else if (isOld && storeId && !this.cart.stored.isLoading) this.loadStored(storeId)
    this.syncedAt = Date.now()
  }

  /** Throws if a product in the cart can't be had that way. */
  setOfferType(type: OfferType) {
    const { cart } = this
    if (cart.offer_type === type) return
    if (cart.isCartEmpty()) cart.offer_type = type
    else {
      this.reloadIfOld()
      copyOrderDetails(cart, Cart.fromOldCart(type, cart))
    }
  }
}
