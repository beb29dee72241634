import { widgetAnalytics } from '../bridge/analytics/widget-analytics'
import type { AddToCartRequest, CartAction, CartContent } from '../bridge/cart-calls'
import { LEAVE_EVENT } from '../bridge/left-cart-changes'
import { isOurOutermostWindow } from '../bridge/page/main-window'
import { call, register } from '../bridge/remote-function'
import type { ProductModifier, ProductOptionRecord, ProductRecord } from '../client/records/product'
import { inBackground } from '../tools/in-background'
import { isZero } from '../tools/is-zero'
import { lazyService } from '../tools/lazy-service'
import type { PublicText } from '../tools/public-text'
import { deepCopy } from '../tools/same-content'
import { sameId } from '../tools/same-id'
import { sumAmounts } from '../tools/sum-amounts'
import { type CartItem, sameOption } from './cart-item'
import { PendingQuantities } from './pending-quantities'
import { SlowCartChanges } from './slow-cart-changes'

type MaybeProduct = ProductRecord | null | undefined

/** A change that the shopper has made before the cart has arrived. */
interface WaitingChange {
  make: () => void
  /** Ends the time in which the change's button looks busy. */
  endWaiting: () => void
}

/** In ms: the pause between requests for the cart, while a shopper's changes wait for it to load. */
const CART_REQUEST_PAUSE_MS = 2_000

/**
 * A view's copy of the cart. The cart itself belongs to the cart service, an object in another window or in
 * another part of the app.
 *
 * The view never changes its copy. It asks the cart service for a change, and the cart service sends the whole
 * changed cart to all copies.
 */
export class CartStore {
  /** Main categories (a product's `views`) that are also sold by the case of 6 or 12 bottles. */
  readonly CASE_VIEWS: readonly string[] = ['wine', 'spirits']
  readonly changeCallbacks: ((content: CartContent) => void)[] = []
  cartContent: CartContent = {}

  private readonly pendingQuantities = new PendingQuantities()
  /** Knows which buttons must look busy, because a change of the cart takes long. */
  protected readonly slowChanges = new SlowCartChanges()
  /** Changes that wait until the cart has arrived in this window; undefined once it has arrived. */
  private waitingChanges?: WaitingChange[] = []
  /** If this list is set, changes are only added to it, and don't go to the cart service. */
  private collectedRequests?: unknown[]
  private askAgainTimer?: ReturnType<typeof setTimeout>

  constructor(
    /** The names of this view's events in usage statistics begin with this text. */
    readonly widgetName = '',
    /** Draws the view again after each change of the cart. */
    readonly applyChangesCallback?: () => void,
  ) {
    register('Cart_cartContentChanged', content => this.receiveCart(content))
    this.askForCart()
    globalThis.addEventListener?.(LEAVE_EVENT, event => {
      this.leaveWaitingChanges((event as CustomEvent<unknown[]>).detail)
    })
    // When a page is left, its frames can't send messages any more. The merchant's page already has this
    // frame's changes, from the last request for the cart. So they are only forgotten here.
    if (!isOurOutermostWindow())
      globalThis.addEventListener?.('pagehide', () => this.leaveWaitingChanges())
  }

  /**
   * Requests the cart from the cart service. While changes wait for the cart, the request is repeated,
   * because the cart service's page may start much later than this view.
   */
  private askForCart(): void {
    const action_params = { waitingChanges: this.describeWaitingChanges() }
    const request = { action_name: 'GET_CART_CONTENT', action_params } as const
    call('Cart_dispatchAction', request, isOurOutermostWindow()).then(
      // If a changed cart has arrived before this answer, the answer is out of date.
      content => this.waitingChanges && this.receiveCart(content),
      () => {}, // A failure is harmless: the cart service sends the whole cart with its next change.
    )
    clearTimeout(this.askAgainTimer)
    const askAgain = () => this.waitingChanges?.length && this.askForCart()
    this.askAgainTimer = setTimeout(askAgain, CART_REQUEST_PAUSE_MS)
  }

  private receiveCart(content?: CartContent): void {
    this.__updateCart(content ?? {})
    this.pendingQuantities.removeFulfilled(product => this.quantityInCart(product))
    for (const callback of this.changeCallbacks) callback(this.cartContent)
    try {
      this.applyChangesCallback?.()
    } catch {
      // Only the view has failed: the cart has arrived, and the next drawing of the view shows it.
    }
  }

  /** Replaces this copy of the cart, without drawing the view or calling the callbacks of `onCartChange`. */
  __updateCart(content: CartContent): void {
    this.cartContent = content
    this.runWaitingChanges()
  }

  getCartContent(): CartContent {
    return this.cartContent
  }

  /** Returns a function that stops the callback. */
  onCartChange(callback: (content: CartContent) => void): () => void {
    const { changeCallbacks } = this
    changeCallbacks.push(callback)
    return () => changeCallbacks.splice(changeCallbacks.indexOf(callback), 1)
  }

  /**
   * Asks the cart service for a change. `changeName` names the change in usage statistics, like "addToCart".
   * `whenAnswered` gets true if the cart service has made or refused the change, and false if that is unknown.
   */
  performChange(
    changeName: string,
    action_name: CartAction['action_name'],
    params?: CartAction['action_params'],
    whenAnswered?: (isDone: boolean) => void,
  ): void {
    this.whenCartIsKnown(params || {}, action_params => {
      if (this.collectedRequests)
        return void this.collectedRequests.push({ action_name, action_params })
      const changed = (action_params as Partial<AddToCartRequest>).product ?? action_params
      const id = (changed as ProductRecord).id as PublicText
      widgetAnalytics.trackEvent(`${this.widgetName}_${changeName}`, changeName, id)
      const action = { action_name, action_params } as CartAction
      const answer = call('Cart_dispatchAction', action, isOurOutermostWindow())
      // An answer without the cart doesn't say whether the change was made.
      inBackground(answer.then(content => whenAnswered?.(Boolean(content))))
      inBackground(answer.finally(this.slowChanges.track(changed)))
    })
  }

  /** Sets the quantity of the product's chosen option in the cart: with 2 in the cart, 3 makes 3 and not 5. */
  addToCart(product: ProductRecord, quantity?: number): void {
    this.whenCartIsKnown(product, chosen => {
      const whenAnswered = this.rememberQuantity(chosen, quantity ?? 1)
      this.performChange('addToCart', 'ADD_TO_CART', { product: chosen, quantity }, whenAnswered)
    })
  }

  /** Sets the quantity like `addToCart`; without a quantity it removes the option from the cart. */
  addOrRemove(product: ProductRecord, quantity?: number): void {
    this.whenCartIsKnown(product, chosen => {
      const whenAnswered = this.rememberQuantity(chosen, quantity ?? 0)
      this.performChange(
        'addOrRemove',
        'ADD_OR_REMOVE',
        { product: chosen, quantity },
        whenAnswered,
      )
    })
  }

  removeFromCart(product: ProductRecord): void {
    this.whenCartIsKnown(product, chosen => {
      const whenAnswered = this.rememberQuantity(chosen, 0)
      this.performChange('removeFromCart', 'REMOVE_FROM_CART', chosen, whenAnswered)
    })
  }

  /** Removes the option if it is in the cart, and adds one unit if not. */
  addOrRemoveProduct(product: ProductRecord): void {
    this.whenCartIsKnown(product, chosen => {
      if (this.isInCart(chosen)) this.removeFromCart(chosen)
      else this.addToCart(chosen, 1)
    })
  }

  /** Adds one unit, unless the cart has the option already. */
  addIfMissing(product: ProductRecord): void {
    this.whenCartIsKnown(product, chosen => {
      if (!this.expectedQuantity(chosen)) this.addToCart(chosen, 1)
    })
  }

  increaseQuantity(product: ProductRecord): void {
    this.increaseQuantityBy(product, 1)
  }

  increaseQuantityBy(product: ProductRecord, units: number): void {
    this.whenCartIsKnown(product, chosen => {
      this.addToCart(chosen, this.expectedQuantity(chosen) + units)
    })
  }

  decreaseQuantity(product: ProductRecord): void {
    this.whenCartIsKnown(product, chosen => {
      const quantity = this.expectedQuantity(chosen)
      if (quantity > 1) this.addToCart(chosen, quantity - 1)
      else this.removeFromCart(chosen)
    })
  }

  addCaseToCart(product: ProductRecord): void {
    this.increaseQuantityBy(product, this.requiredCaseQuantity(product.option))
  }

  useCoupon(name: string): void {
    this.performChange('useCoupon', 'USE_COUPON', name)
  }

  /** Opens the cart, in spite of this name: the cart's screen is called `checkout`. */
  goToCheckout(): void {
    this.performChange('goToCheckout', 'GO_TO_CHECKOUT')
  }

  /** Starts an empty cart for this store. */
  setMerchant(merchantId: string): void {
    this.whenCartIsKnown(merchantId, id => {
      this.pendingQuantities.clear()
      this.performChange('setMerchant', 'SET_MERCHANT', id)
    })
  }

  /**
   * Runs a change once the cart has arrived in this window. Before that, this copy of the cart is empty: a
   * tap on "+" would set the quantity to 1, although the cart has 3 bottles.
   */
  protected whenCartIsKnown<Subject>(subject: Subject, change: (subject: Subject) => void): void {
    if (!this.waitingChanges) return void change(subject)
    // The change gets a copy of `subject`. A view may change its own record meanwhile, for example when the
    // shopper chooses another option.
    const copy = deepCopy(subject) as Subject
    const endWaiting = this.slowChanges.track(copy)
    this.waitingChanges.push({ make: () => change(copy), endWaiting })
    this.askForCart()
  }

  private runWaitingChanges(): void {
    const waiting = this.waitingChanges ?? []
    this.waitingChanges = undefined
    for (const { make, endWaiting } of waiting) {
      make()
      endWaiting()
    }
  }

  /** Returns what the waiting changes ask of a cart without products, and makes none of them. */
  private describeWaitingChanges(): unknown[] {
    const { waitingChanges = [] } = this
    const requests: unknown[] = []
    if (!waitingChanges.length) return requests
    this.collectedRequests = requests
    this.waitingChanges = undefined
    for (const { make } of waitingChanges) make()
    this.waitingChanges = waitingChanges
    this.collectedRequests = undefined
    this.pendingQuantities.clear()
    return requests
  }

  /**
   * Adds the changes that still wait for the cart to `requests`, which go to the cart of the next page.
   * Forgets them here: if the browser shows this page again, they must not be made a second time.
   */
  private leaveWaitingChanges(requests: unknown[] = []): void {
    requests.push(...this.describeWaitingChanges())
    for (const { endWaiting } of this.waitingChanges?.splice(0) ?? []) endWaiting()
  }

  /**
   * The quantity that the cart will have after all requested changes. So a second quick tap on "+" adds a
   * second bottle, although the cart doesn't show the first one yet.
   */
  private expectedQuantity(product: ProductRecord): number {
    return this.pendingQuantities.latest(product) ?? this.quantityInCart(product)
  }

  /**
   * Remembers a requested quantity until the cart shows it, so that the next tap counts from it. Returns a
   * function to call when the cart service has answered.
   */
  private rememberQuantity(product: ProductRecord, quantity: number) {
    // The cart service refuses a quantity above the stock, so such a quantity isn't remembered.
    const stock = Number(product.option?.quantity ?? Number.POSITIVE_INFINITY)
    if (quantity > Math.max(stock, this.quantityInCart(product))) return
    return this.pendingQuantities.rememberQuantity(product, Math.max(0, quantity))
  }

  /** Whether the cart takes so long to change this product's quantity that the button should look busy. */
  isBusyWith(product: ProductRecord): boolean {
    return this.slowChanges.has(product)
  }

  productsInCart(): CartItem[] {
    return (this.cartContent.products ?? []) as CartItem[]
  }

  /** Returns the cart line of the product's chosen option; undefined if it isn't in the cart. */
  isInCart(product: MaybeProduct): CartItem | undefined {
    return this.productsInCart().find(line => sameOption(line, product))
  }

  /** Units of the product's chosen option. */
  quantityInCart(product: MaybeProduct): number {
    return Number(this.isInCart(product)?.quantity ?? 0)
  }

  /** The cart lines of all options of the product, like its two sizes. */
  optionsInCart(product: ProductRecord): CartItem[] {
    return this.productsInCart().filter(({ id }) => sameId(id, product.id))
  }

  /** Units of this product, all its options together: 2 small and 1 large bottle are 3. */
  numberOfItemsInCart(product: ProductRecord): number {
    return this.optionsInCart(product).reduce((units, { quantity }) => units + Number(quantity), 0)
  }

  /** The number of lines in the cart, not of bottles. */
  totalProductsInCart(): number {
    return this.productsInCart().length
  }

  isCartEmpty(): boolean {
    return this.totalProductsInCart() === 0
  }

  getSubTotal(): number {
    return this.cartContent.sub_total ?? 0
  }

  /** How many units are a case of this option: 12, or 6 for bottles of 1.5 litres and more. */
  requiredCaseQuantity(option?: ProductOptionRecord | null): number {
    const { quantity, measure } = option?.option_params?.size ?? {}
    const large = { l: 1.5, ml: 1500 }[String(measure).toLowerCase()]
    return large && Number(quantity) >= large ? 6 : 12
  }

  isCaseAvailable(product: MaybeProduct): boolean {
    if (!product?.option || !this.CASE_VIEWS.some(view => product.views?.includes(view)))
      return false
    return Number(product.option.quantity) >= this.requiredCaseQuantity(product.option)
  }

  isCaseInCart(product: MaybeProduct): boolean {
    if (!product?.option) return false
    return this.quantityInCart(product) >= this.requiredCaseQuantity(product.option)
  }

  isOutOfStock(product: MaybeProduct): boolean {
    return isZero(product?.option?.quantity)
  }

  isForSale(product: MaybeProduct): boolean {
    return Boolean(product) && !isZero(product?.option?.price)
  }

  /** Whether the shopper must phone the store to ask for the product. */
  shouldCallForAvailability(product: MaybeProduct): boolean {
    return this.isOutOfStock(product) && isZero(product?.option?.max_purchase_quantity)
  }

  /** The add-ons, like an engraving, that the shopper has put into the cart with this product's option. */
  getSelectedModifiers(product: MaybeProduct): ProductModifier[] {
    return this.isInCart(product)?.option.selected_product_modifiers ?? []
  }

  /** Copies the add-ons chosen for `currentOption` to the option with the same id in `options`. */
  assignModifierToCorrectOption(
    options: ProductOptionRecord[] | undefined,
    currentOption: ProductOptionRecord,
  ): ProductOptionRecord[] | undefined {
    for (const option of options ?? []) {
      if (!sameId(option.option_id, currentOption.option_id)) continue
      option.selected_product_modifiers = currentOption.selected_product_modifiers
    }
    return options
  }

  /** The price of these add-ons for one unit. */
  calculateModifiersPrice(modifiers?: ProductModifier[] | null): number {
    return Array.isArray(modifiers) ? sumAmounts(modifiers.map(modifier => modifier?.fee)) : 0
  }
}

/** This page's copy of the shopper's cart. */
export const cartStore = lazyService(() => new CartStore())
