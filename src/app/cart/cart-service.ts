import { tracker } from '../../bridge/analytics/analytics-dispatcher'
import { widgetAnalytics } from '../../bridge/analytics/widget-analytics'
import type { AddToCartRequest, CartContent } from '../../bridge/cart-calls'
import { isOurOutermostWindow } from '../../bridge/page/main-window'
import { callOneWay } from '../../bridge/remote-function'
import type { WidgetEndpoint } from '../../bridge/widget-endpoint'
import type { ProductRecord } from '../../client/records/product'
import type { OfferType } from '../../client/records/search'
import { messages } from '../../common/message-service'
import { Cart } from '../../models/cart'
import { cartSender } from '../../models/cart-sender'
import { recognizedShopperId } from '../../models/recognized-shopper'
import { delaySignInUntil, isSignInUnresolved } from '../../models/sign-in-lock'
import { announceChange } from '../../tools/changes'
import { inBackground } from '../../tools/in-background'
import type { PublicText } from '../../tools/public-text'
import { sameId } from '../../tools/same-id'
import { startStopwatch } from '../../tools/stopwatch'
import { waitAtMost } from '../../tools/wait-at-most'
import { waitUntil } from '../../tools/wait-until'
import { answerCartCalls } from './answer-cart-calls'
import { CartBroadcast } from './cart-broadcast'
import { copyGiftAndNotes } from './copy-gift-and-notes'
import { DeviceCarts } from './device-carts'
import type { EarlierPagesChanges } from './earlier-pages-changes'
import { OtherStoreCarts } from './other-store-carts'
import { linesForNextShopper } from './signed-out-shopper'

/**
 * How long screens show that the cart is loading. If the backend's copy of the cart comes later, it is still
 * merged into the cart on the screen.
 */
const LOADING_TIMEOUT_MS = 5_000

/**
 * How long a sign-out waits until the shopper's last changes of the cart are saved. A longer wait is useless:
 * on such a slow network, the sign-out's own request probably fails, too.
 */
const SAVING_TIMEOUT_MS = 30_000

/** How long the stored cart waits until the page knows who is signed in. */
const SHOPPER_TIMEOUT_MS = 5_000

/**
 * If the page last changed or loaded the cart longer ago than this, it first loads the backend's copy again when
 * the shopper changes something: another device may have changed the cart meanwhile.
 */
const CART_FRESH_MS = 10_000

/** A stopwatch that shows an endless time, as long as the cart was neither loaded nor changed. */
const NEVER_STARTED = () => Number.POSITIVE_INFINITY

type LineChange = 'addToCart' | 'removeFromCart'

/** What the `CartService` calls on the page that shows the cart. */
export interface CartCallbacks {
  /**
   * Opens the cart, in spite of this name: the cart's screen is called `checkout`. Resolves once the cart is
   * on the screen.
   */
  goToCheckout(): Promise<void>
  /** Called when the cart begins to belong to this store. */
  onStoreChange(merchantId: string): void
  useCoupon(name: string): void
}

/**
 * The only object that changes the cart of a site or of the phone app. All other windows and views have
 * copies of the cart. To change the cart, they call the `CartService`. After each change, it sends them the
 * new content.
 */
export class CartService {
  cart: Cart = new Cart('delivery')
  /**
   * Settles when the stored cart, the backend's copy, has been merged into the cart on the screen, or after a
   * timeout. Missing if the stored cart isn't loading.
   */
  pendingLoad?: Promise<unknown>
  /** The store to which the cart belongs, also while the cart is empty. */
  storeId = ''
  private readonly cartBroadcast = new CartBroadcast(this)
  readonly deviceCarts = new DeviceCarts()
  /**
   * What the shopper changed on earlier pages of the site, but left the page before its cart could start. Missing in
   * the phone app, which has a single page.
   */
  earlierPagesChanges?: EarlierPagesChanges
  private readonly otherStoreCarts = new OtherStoreCarts(this.deviceCarts)
  /** How long ago this page last loaded or changed the cart, in ms. */
  private timeSinceSync = NEVER_STARTED

  constructor(
    private readonly merchantPage: WidgetEndpoint<'Cart'>,
    private readonly callbacks: CartCallbacks,
  ) {
    cartSender().onSend = (answer, storeId, items) => {
      delaySignInUntil(answer)
      if (!cartSender().shopperId) return
      this.cartBroadcast.sendCart(storeId, items)
      this.deviceCarts.markSent(storeId, items)
    }
    this.deviceCarts.onGuestCartStored = storeId => this.cartBroadcast.sendCart(storeId)
    cartSender().waitForShopper = () => this.waitForShopper()
    cartSender().onOutdated = (storeId, items) => {
      if (sameId(storeId, this.cart.merchantId)) this.mergeStoredCart(storeId)
      else if (items.length) this.otherStoreCarts.saveAgain(storeId, this.storeId)
      // The shopper has emptied another store's cart. Nothing has to be merged: the empty cart is sent as it is.
      else return false
      return true
    }
    this.cart.onChange(cart => {
      // After a change of the offer type, for example from delivery to pick-up, `cart` is a new object.
      this.cart = cart
      this.deviceCarts.updateCopy(cart)
      this.sendContent()
    })
  }

  onChangeFromOtherTab() {
    this.deviceCarts.markRestored(this.cart.merchantId)
    this.sendContent()
  }

  private sendContent() {
    // Nobody has to answer. While an answer is missing, the browser would keep the content in memory.
    callOneWay('Cart_cartContentChanged', this.content, isOurOutermostWindow())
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

  answerCartCalls() {
    answerCartCalls(this, this.merchantPage, this.callbacks)
  }

  /** Sets the quantity of a product in the cart. With 0, removes the product. */
  addOrRemove(product: ProductRecord, quantity = 0): Promise<CartContent> {
    return quantity > 0 ? this.add({ product, quantity }) : this.remove(product)
  }

  /**
   * Adds a product to the cart, or sets its quantity there. If the cart refuses that, the shopper reads why,
   * and the merchant's page gets the error.
   */
  async add(request: AddToCartRequest): Promise<CartContent> {
    const refusal = await this.tryToAdd(request)
    if (refusal) {
      const { name, message } = refusal
      const error = { name, message }
      inBackground(
        this.merchantPage.makeCall('addToCart_Error', {
          error,
          params: request,
          errorType: name || 'error',
        }),
      )
      messages().failure(refusal)
    }
    return this.content
  }

  /**
   * Like `add`, but returns an error if the cart refuses the product, for callers that show the reason in
   * their own way.
   */
  async tryToAdd({ product, quantity }: AddToCartRequest): Promise<Error | undefined> {
    try {
      // This comes first: the first product decides the cart's store, but a refused one must not.
      this.cart.assertCanAdd(product, quantity)
      this.reloadIfOld(product)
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
    this.cartBroadcast.sendLine(product)
    widgetAnalytics.trackEvent('Product', change, product.name as PublicText)
    const { option } = product
    if (option) tracker()[change]({ ...product, quantity, option })
    this.notifySiteOfChange(change, product)
  }

  /**
   * Tells the merchant's page around this frame which product was added or removed. If there is no such page,
   * the call would come back to this window.
   */
  private notifySiteOfChange(change: LineChange, product: ProductRecord) {
    if (!isOurOutermostWindow()) inBackground(this.merchantPage.makeCall(change, product))
  }

  /**
   * To be called after each sign-in and sign-out.
   *
   * A guest's cart goes to the shopper who signs in. After a sign-out, the cart stays on the screen. But
   * another shopper who then signs in gets only the bottles that were added after the sign-out, and no gift
   * details, notes or tip.
   */
  setShopper(shopperId?: string) {
    const sender = cartSender()
    const { shopperId: previousId, isShopperKnown, isGuest: wasGuest } = sender
    // A new page has taken the last known shopper for the current one.
    if (previousId === shopperId && (shopperId || isShopperKnown)) {
      sender.isShopperKnown = true
      return
    }
    // If the backend doesn't answer, a new page takes everybody for a guest. Then it asks again.
    if (!shopperId && !isShopperKnown && (recognizedShopperId() || isSignInUnresolved())) return
    const { cart, deviceCarts, storeId } = this
    const takeNewerCopy = deviceCarts.findNewerCopy(storeId, Boolean(previousId))
    const startAgain = () =>
      this.mergeStoredCart(
        storeId,
        takeNewerCopy(() => this.cart),
      )
    if (previousId) {
      this.otherStoreCarts.stopSaving()
      deviceCarts.removeShoppersCarts()
      this.earlierPagesChanges?.removeAll()
      deviceCarts.signedOutShopper = { whose: previousId, units: cart.getCartItems() }
      cart.storedCartSync.forgetStoredContent()
    }
    sender.switchShopper(shopperId)
    if (!shopperId) {
      if (previousId) cart.storedCartSync.hasUnsavedChange = false
      else deviceCarts.claimCopiesForGuest()
      if (storeId) startAgain()
      return
    }
    deviceCarts.claimGuestCarts()
    const { signedOutShopper } = deviceCarts
    deviceCarts.signedOutShopper = undefined
    if (signedOutShopper && signedOutShopper.whose !== shopperId) {
      const { merchantId: merchant_id } = cart
      const products = linesForNextShopper(shopperId, cart.getProductsList(), signedOutShopper)
      cart.clear()
      this.fillEmptyCart({ products, merchant_id })
    }
    if (wasGuest || previousId) cart.storedCartSync.joinAccount()
    if (storeId) startAgain()
    else this.otherStoreCarts.saveToAccount('')
  }

  /**
   * Waits until this page knows who is signed in. A page without an account never learns that, and then believes what
   * the other pages know.
   */
  private async waitForShopper() {
    const sender = cartSender()
    await waitUntil(() => sender.isShopperCertain, SHOPPER_TIMEOUT_MS)
    if (!sender.isShopperCertain && !isSignInUnresolved()) {
      this.setShopper(recognizedShopperId() || undefined)
      sender.isShopperKnown = true
    }
  }

  /** A sign-out waits for this, so that the shopper's last changes of the cart get into their account. */
  waitUntilSaved(): Promise<void> {
    return waitUntil(() => !this.hasUnsavedChanges, SAVING_TIMEOUT_MS)
  }

  private get hasUnsavedChanges(): boolean {
    const { isLoading, hasUnsavedChange } = this.cart.storedCartSync
    const isUnsent = isLoading && (hasUnsavedChange || !this.cart.isCartEmpty())
    return isUnsent || this.otherStoreCarts.hasUnsavedChanges || cartSender().hasAnyUnsavedChanges
  }

  /** For the phone app, where a sign-out empties the cart. On a merchant's site the cart stays as it is. */
  clearAfterSignOut() {
    this.cart.clear()
    this.setMerchant(this.storeId)
  }

  /**
   * Starts an empty cart for this store. The first change also loads what the shopper has left in the store's
   * cart earlier.
   */
  setMerchant(merchantId: string) {
    // A merchant's page can pass a number, or nothing.
    this.storeId = String(merchantId ?? '')
    this.timeSinceSync = NEVER_STARTED
    this.deviceCarts.leaveStore(this.cart)
    this.cart.clear()
    cartSender().postOfOtherTab = undefined
    this.callbacks.onStoreChange(this.storeId)
    inBackground(this.merchantPage.makeCall('merchantSet', merchantId))
  }

  /** Puts these products into the cart, but only if the cart is empty. */
  fillEmptyCart({ products = [], offer_type, merchant_id }: CartContent) {
    const { cart } = this
    if (!cart.isCartEmpty() || !merchant_id) return
    cart.offer_type = offer_type ?? cart.offer_type
    for (const product of products) cart.addProduct(product, Number(product.quantity), true)
    this.storeId = merchant_id
    this.deviceCarts.markRestored(merchant_id)
    this.callbacks.onStoreChange(merchant_id)
    cart.notifyChange()
  }

  /**
   * Sets the store of the cart, and loads what the shopper has left in that store's cart earlier. If the cart has
   * had a product since it was last cleared, it stays at that product's store, and `merchantId` is ignored.
   */
  load(merchantId: string) {
    this.storeId = this.cart.merchantId || String(merchantId ?? '')
    widgetAnalytics.trackEvent('Cart', 'loadFromRemote', merchantId as PublicText)
    this.callbacks.onStoreChange(this.storeId)
    this.mergeStoredCart(this.storeId)
  }

  /**
   * To be called when the browser shows this page again as it was left: the shopper may have changed the cart
   * on other pages since then.
   */
  catchUp() {
    const { storeId, deviceCarts } = this
    this.otherStoreCarts.stopSaving()
    cartSender().postOfOtherTab = undefined
    if (storeId)
      this.mergeStoredCart(
        storeId,
        deviceCarts.findNewerCopy(storeId)(() => this.cart),
      )
    // This page may still want to repeat requests that failed. Their old carts would replace those that later pages
    // have sent.
    cartSender().cancelAllRepetitions()
  }

  /**
   * Loads the stored cart, and merges it into the cart on the screen. `restored` resolves to the lines that
   * the cart on the screen gets from the copy in this browser.
   */
  private mergeStoredCart(
    merchantId: string,
    restored = this.deviceCarts.restoreOnce(merchantId, () => this.cart),
  ) {
    this.timeSinceSync = startStopwatch()
    this.otherStoreCarts.stopSaving([merchantId])
    this.otherStoreCarts.saveToAccount(merchantId)
    const earlierChanges = this.earlierPagesChanges?.applyTo(this, merchantId)
    const merging = this.cart.loadFromRemote(merchantId, Promise.all([restored, earlierChanges]))
    void restored.then(lines => {
      for (const line of lines) this.cartBroadcast.sendLine(line, true)
      this.deviceCarts.updateCopy(this.cart)
    })
    void merging.then(lines => {
      if (!lines) return
      this.cartBroadcast.onStoredCartMerged(lines)
      // The merged cart may still be on its way to the backend. Until it arrives, the browser keeps a copy.
      this.deviceCarts.updateCopy(this.cart)
    })
    const loading: Promise<unknown> = waitAtMost(LOADING_TIMEOUT_MS, merging).then(() => {
      // The cart may be loading again, for example because somebody has signed in.
      if (this.pendingLoad !== loading) return this.pendingLoad
      this.pendingLoad = undefined
      announceChange()
    })
    this.pendingLoad = loading
  }

  /**
   * To be called before each change of the cart, because the changed cart replaces the stored cart. If another
   * device may have changed the stored cart, or the shopper is just signing in, the stored cart is merged
   * first.
   */
  private reloadIfOld(product?: ProductRecord) {
    const { storeId } = this
    const isOld = this.timeSinceSync() > CART_FRESH_MS || !cartSender().isShopperCertain
    // The first product decides the store of the cart. The page may have named another store before, or none.
    const cartStoreId = this.cart.merchantId || product?.option?.merchant_id
    if (cartStoreId && !sameId(cartStoreId, storeId)) this.load(cartStoreId)
    else if (isOld && storeId && !this.cart.storedCartSync.isLoading) this.loadNewestCart(storeId)
    this.timeSinceSync = startStopwatch()
  }

  /** Merges the cart as other devices and tabs have left it. A guest's is in this browser. */
  private loadNewestCart(storeId: string) {
    const { deviceCarts } = this
    const isGuestsCart = cartSender().isGuest && deviceCarts.isRestored(storeId)
    this.mergeStoredCart(
      storeId,
      isGuestsCart ? deviceCarts.findNewerCopy(storeId)(() => this.cart) : undefined,
    )
  }

  /** Changes how the order reaches the shopper. Throws if the store's stock is too low for that. */
  setOfferType(type: OfferType) {
    const { cart } = this
    if (cart.offer_type === type) return
    if (cart.isCartEmpty()) cart.offer_type = type
    else {
      this.reloadIfOld()
      copyGiftAndNotes(cart, Cart.fromOldCart(type, cart))
    }
  }
}
