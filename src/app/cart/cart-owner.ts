import { tracker } from '../../bridge/analytics/analytics-dispatcher'
import { widgetAnalytics } from '../../bridge/analytics/widget-analytics'
import type { CartAction, CartContent, CartRequest } from '../../bridge/cart-calls'
import { isOutermost } from '../../bridge/page/main-window'
import { call, register } from '../../bridge/remote-function'
import type { WidgetEnd } from '../../bridge/widget-end'
import type { ProductRecord } from '../../client/records/product'
import type { OfferType } from '../../client/records/search'
import { messages } from '../../common/message-service'
import { Cart } from '../../models/cart'
import { betweenTabs } from '../../tools/between-tabs'
import { sameId } from '../../tools/same-id'
import { unheard } from '../../tools/unheard'
import { within } from '../../tools/within'
import { keepWishes } from './keep-wishes'
import { KeptCarts } from './kept-carts'

/** A shopper's tap waits no longer: what she puts in joins the stored cart when that comes. */
const STORED_WITHIN = 5_000

/** After so long without a change here she may have put something in on another device. */
const KNOWN_FOR = 60_000

/** Pauses before a stored cart that did not come is asked for again, from the first to the longest. */
const ASKED_AGAIN = { first: 2_000, last: 60_000 }

/** What a line holds from now on; nothing, when it is gone. */
interface Change {
  product: ProductRecord
  quantity: number
}

type Told = 'addToCart' | 'removeFromCart'

interface CartScreens {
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
  /** Changes wait for a stored cart that is on its way, and learn what the cart holds then. */
  loading?: Promise<(product: ProductRecord) => number>
  /**
   * The same cart may stand in another tab. Each change is stored with the whole cart, so a tab that
   * did not know of a bottle would put it back on the shelf.
   */
  private readonly tellOtherTabs = betweenTabs<Change>(
    'pellmora-cart',
    change => void this.takeOver(change),
  )
  /** The store whose cart this is, also while nothing is in it. */
  storeId = ''
  /** Where she may have left bottles that nobody has asked for yet. */
  private leftAt?: string
  /** Whether the stored cart that was asked for last has come. */
  private stored: Promise<boolean | undefined> = Promise.resolve(true)
  readonly kept = new KeptCarts()
  private knownAt = 0

  constructor(
    private readonly wire: WidgetEnd<'Cart'>,
    private readonly screens: CartScreens,
  ) {
    this.cart.onChange(cart => {
      this.cart = cart
      this.kept.follow(cart)
      unheard(call('Cart_cartContentChanged', this.content, isOutermost()))
    })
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
    const { wire } = this
    wire.registerCall('goToCheckout', () => this.goToCheckout())
    wire.registerCall('useCoupon', async name => this.screens.useCoupon(name))
    wire.registerCall('addToCart', request => this.add(request as CartRequest))
    wire.registerCall('removeFromCart', product => this.remove(product))
    wire.registerCall('getCartContent', async () => this.content)
    wire.registerCall('isEmpty', async () => this.cart.isCartEmpty())
    wire.registerCall('setMerchant', async id => this.setMerchant(id))
    wire.registerCall('restore', async content => this.restore(content))
    wire.registerCall('clearCart', async () => this.cart.clear())
    wire.registerCall('loadFromRemote', async ({ merchantId }) => this.load(merchantId))
    register('Cart_dispatchAction', action => this.dispatch(action))
  }

  private async dispatch(action: CartAction): Promise<CartContent | undefined> {
    switch (action.action_name) {
      case 'GO_TO_CHECKOUT':
        return void this.goToCheckout()
      case 'USE_COUPON':
        return this.screens.useCoupon(action.action_params) as undefined
      case 'SET_MERCHANT':
        return void this.setMerchant(action.action_params)
      case 'ADD_TO_CART':
        return this.add(action.action_params)
      case 'REMOVE_FROM_CART':
        return this.remove(action.action_params)
      case 'ADD_OR_REMOVE':
        return this.addOrRemove(action.action_params.product, action.action_params.quantity)
      case 'GET_CART_CONTENT':
        if (action.action_params?.isLoaded) await this.loading
        return this.content
      default:
        console.error('Received an unknown cart action: ', action)
    }
  }

  private async goToCheckout() {
    await this.screens.goToCheckout()
    unheard(this.wire.makeCall('wentToCheckout'))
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
  async put(request: CartRequest): Promise<Error | undefined> {
    const { product } = request
    const quantity = await this.totalOf(request)
    try {
      this.cart.addProduct(product, quantity)
      this.tell('addToCart', product, quantity)
    } catch (refusal) {
      console.error('addToCart error:', refusal)
      return refusal as Error
    }
  }

  async remove(product: ProductRecord): Promise<CartContent> {
    await this.whole()
    try {
      this.cart.removeProduct(product)
      this.tell('removeFromCart', product)
    } catch (failure) {
      console.error('removeFromCart error:', failure)
    }
    return this.content
  }

  private async takeOver({ product, quantity }: Change) {
    // One that is asked for again will have it, too.
    if ((await this.stored) === false) return
    const { cart, storeId } = this
    if (!sameId(product.option?.merchant_id, cart.merchantId || storeId)) return
    if (quantity === (cart.getProduct(product)?.quantity ?? 0)) return
    cart.addProduct(product, quantity, true)
    if (quantity > 0) cart.notifyChange()
  }

  private tell(change: Told, product: ProductRecord, quantity = 1) {
    this.tellOtherTabs({ product, quantity: change === 'addToCart' ? quantity : 0 })
    widgetAnalytics.trackEvent('Product', change, product.name)
    const { option } = product
    if (option) tracker()[change]({ ...product, quantity, option })
    this.tellPage(change, product)
  }

  /** Only a merchant's page has something around us; without one the call would come back to us. */
  private tellPage(change: Told, product: ProductRecord) {
    if (!isOutermost()) unheard(this.wire.makeCall(change, product))
  }

  /** For whoever changes the store: its cart begins empty. */
  setMerchant(merchantId: string) {
    this.storeId = merchantId
    this.leftAt = merchantId
    this.kept.leave()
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
    this.screens.storeChanged(merchant_id)
    cart.notifyChange()
  }

  /** Brings what the shopper left in the cart of this store. */
  load(merchantId: string) {
    this.storeId = merchantId
    widgetAnalytics.trackEvent('Cart', 'loadFromRemote', merchantId)
    this.screens.storeChanged(merchantId)
    // She may have signed in, and her account lacks what is in the cart.
    this.kept.follow(this.cart, true)
    this.loadStored(merchantId)
  }

  /** What the shopper left in the cart of a store. */
  private loadStored(merchantId: string, pause = ASKED_AGAIN.first) {
    this.leftAt = undefined
    this.knownAt = Date.now()
    const stored = this.cart.loadFromRemote(merchantId, this.kept.at(merchantId))
    this.stored = stored
    const loading = within(STORED_WITHIN, stored).then(() => {
      if (this.loading === loading) this.loading = undefined
      const lines = new Map(this.cart.getProductsList().map(line => [line, line.quantity]))
      return (product: ProductRecord) => lines.get(this.cart.getProduct(product)!) ?? 0
    })
    this.loading = loading
    void stored.then(hasCome => {
      if (hasCome) this.kept.arrived()
      if (hasCome !== false || this.stored !== stored) return
      this.leftAt = merchantId
      const next = Math.min(2 * pause, ASKED_AGAIN.last)
      setTimeout(() => this.leftAt === merchantId && this.loadStored(merchantId, next), pause)
    })
  }

  /** A change is stored with the whole cart, in place of the one that she left there. */
  private whole() {
    const isOld = Date.now() > this.knownAt + KNOWN_FOR
    const storeId = this.leftAt ?? (isOld && !this.loading ? this.storeId : '')
    if (storeId) this.loadStored(storeId)
    this.knownAt = Date.now()
    return this.loading
  }

  /** "One more" comes as a total, which knows nothing of the bottles that a stored cart brings. */
  private async totalOf({ product, quantity }: CartRequest) {
    const shown = this.cart.getProduct(product)?.quantity ?? 0
    const stored = await this.whole()
    return stored ? stored(product) - shown + (quantity ?? 1) : quantity
  }

  /** An empty cart changes its type without a word. The others become another cart. */
  setOfferType(type: OfferType) {
    const { cart } = this
    if (cart.offer_type === type) return
    if (cart.isCartEmpty()) cart.offer_type = type
    else keepWishes(cart, Cart.fromOldCart(type, cart))
  }
}
