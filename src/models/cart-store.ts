import { widgetAnalytics } from '../bridge/analytics/widget-analytics'
import type { CartAction, CartContent, CartRequest } from '../bridge/cart-calls'
import { isOutermost } from '../bridge/page/main-window'
import { call, register } from '../bridge/remote-function'
import type { ProductModifier, ProductOptionRecord, ProductRecord } from '../client/records/product'
import { inBackground } from '../tools/in-background'
import { deepCopy } from '../tools/same-content'
import { sameId } from '../tools/same-id'
import { service } from '../tools/service'
import { sumAmounts } from '../tools/sum-amounts'
import { type CartItem, sameOption } from './cart-item'
import { PendingQuantities } from './pending-quantities'
import { SlowChanges } from './slow-changes'

type Product = ProductRecord | null | undefined

/** In ms: while a change waits for the first cart content, the cart is asked for again at this interval. */
const ASK_EVERY = 2_000

/**
 * A view's copy of the cart. The cart itself belongs to an owner in another window or another part of the
 * app.
 *
 * The view never changes its copy. It asks the owner for a change, and the owner sends the whole changed
 * cart to all copies.
 */
export class CartStore {
  readonly CASE_VIEWS: readonly string[] = ['wine', 'spirits']
  readonly changeCallbacks: ((content: CartContent) => void)[] = []
  cartContent: CartContent = {}

  private readonly pending = new PendingQuantities()
  protected readonly slow = new SlowChanges()
  /** Changes that wait for the first cart content; undefined once it has arrived. */
  private waiting?: (() => void)[] = []
  private nextQuestion?: ReturnType<typeof setTimeout>

  constructor(
    readonly widgetName = '',
    readonly applyChangesCallback?: () => void,
  ) {
    register('Cart_cartContentChanged', content => this.take(content))
    this.askForCart()
  }

  /** Repeated while changes wait, because the owner's page may start much later than this view. */
  private askForCart(): void {
    const question = { action_name: 'GET_CART_CONTENT', action_params: {} } as const
    call('Cart_dispatchAction', question, isOutermost()).then(
      // Once a cart content is known, this answer is ignored: it may be older.
      content => this.waiting && this.take(content),
      () => {}, // The next change of the cart sends its content anyway.
    )
    clearTimeout(this.nextQuestion)
    const askAgain = () => this.waiting?.length && this.askForCart()
    this.nextQuestion = setTimeout(askAgain, ASK_EVERY)
  }

  private take(content?: CartContent): void {
    this.__updateCart(content ?? {})
    this.pending.cartChanged(product => this.quantityInCart(product))
    for (const callback of this.changeCallbacks) callback(this.cartContent)
    try {
      this.applyChangesCallback?.()
    } catch {
      // The view has failed, not the cart: the next drawing shows the new content.
    }
  }

  __updateCart(content: CartContent): void {
    this.cartContent = content
    this.runWaiting()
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

  /** Asks the owner for a change. If it is made, the owner sends the new cart content. */
  performChange(
    func: string,
    action_name: CartAction['action_name'],
    params?: CartAction['action_params'],
    whenAnswered?: (isDone: boolean) => void,
  ): void {
    this.onceKnown(params || {}, action_params => {
      const label = (action_params as Partial<CartRequest>).product ?? action_params
      widgetAnalytics.trackEvent(`${this.widgetName}_${func}`, func, label)
      const action = { action_name, action_params } as CartAction
      const answer = call('Cart_dispatchAction', action, isOutermost())
      // An owner that answers before it makes the change answers without the cart content.
      inBackground(answer.then(content => whenAnswered?.(Boolean(content))))
      inBackground(answer.finally(this.slow.add(label)))
    })
  }

  /** `quantity` is the option's new quantity in the cart, not what is added to it. */
  addToCart(product: ProductRecord, quantity?: number): void {
    this.onceKnown(product, chosen => {
      const done = this.expect(chosen, quantity ?? 1)
      this.performChange('addToCart', 'ADD_TO_CART', { product: chosen, quantity }, done)
    })
  }

  addOrRemove(product: ProductRecord, quantity?: number): void {
    this.onceKnown(product, chosen => {
      const done = this.expect(chosen, quantity ?? 0)
      this.performChange('addOrRemove', 'ADD_OR_REMOVE', { product: chosen, quantity }, done)
    })
  }

  removeFromCart(product: ProductRecord): void {
    this.onceKnown(product, chosen => {
      const done = this.expect(chosen, 0)
      this.performChange('removeFromCart', 'REMOVE_FROM_CART', chosen, done)
    })
  }

  addOrRemoveProduct(product: ProductRecord): void {
    this.onceKnown(product, chosen => {
      if (this.isInCart(chosen)) this.removeFromCart(chosen)
      else this.addToCart(chosen, 1)
    })
  }

  /** Adds one unit, unless the cart has the option already. */
  addMissing(product: ProductRecord): void {
    this.onceKnown(product, chosen => {
      if (!this.expectedQuantity(chosen)) this.addToCart(chosen, 1)
    })
  }

  increaseQuantity(product: ProductRecord): void {
    this.increaseQuantityBy(product, 1)
  }

  increaseQuantityBy(product: ProductRecord, units: number): void {
    this.onceKnown(product, chosen => {
      this.addToCart(chosen, this.expectedQuantity(chosen) + units)
    })
  }

  decreaseQuantity(product: ProductRecord): void {
    this.onceKnown(product, chosen => {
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

  goToCheckout(): void {
    this.performChange('goToCheckout', 'GO_TO_CHECKOUT')
  }

  /** Empties the cart, so that it takes the products of this store. */
  setMerchant(merchantId: string): void {
    this.onceKnown(merchantId, id => {
      this.pending.clear()
      this.performChange('setMerchant', 'SET_MERCHANT', id)
    })
  }

  /**
   * Makes a change when the cart's content is known. Before that, "one more" would turn 3 bottles into 1,
   * and a request would be lost if the owner's page has not started yet.
   */
  protected onceKnown<Subject>(subject: Subject, change: (subject: Subject) => void): void {
    if (!this.waiting) return void change(subject)
    const copy = deepCopy(subject) as Subject // Views may choose another option in the same record.
    const endWaiting = this.slow.add(copy)
    this.waiting.push(() => {
      change(copy)
      endWaiting()
    })
    if (this.waiting.length === 1) this.askForCart()
  }

  private runWaiting(): void {
    const waiting = this.waiting ?? []
    this.waiting = undefined
    for (const change of waiting) change()
  }

  /** Two quick taps on "+" are two bottles, though the cart still shows none of them. */
  private expectedQuantity(product: ProductRecord): number {
    return this.pending.latest(product) ?? this.quantityInCart(product)
  }

  private expect(product: ProductRecord, quantity: number) {
    // The owner refuses more than the stock: then the next tap counts from the cart's own quantity.
    const stock = Number(product.option?.quantity ?? Number.POSITIVE_INFINITY)
    if (quantity > Math.max(stock, this.quantityInCart(product))) return
    return this.pending.add(product, Math.max(0, quantity))
  }

  /** Whether a change of the chosen option takes so long that its button should show it. */
  isBusyWith(product: ProductRecord): boolean {
    return this.slow.has(product)
  }

  productsInCart(): CartItem[] {
    return (this.cartContent.products ?? []) as CartItem[]
  }

  /** The line of the product's chosen option. */
  isInCart(product: Product): CartItem | undefined {
    return this.productsInCart().find(line => sameOption(line, product))
  }

  quantityInCart(product: Product): number {
    return Number(this.isInCart(product)?.quantity ?? 0)
  }

  /** The lines of all options of the product. */
  optionsInCart(product: ProductRecord): CartItem[] {
    return this.productsInCart().filter(({ id }) => sameId(id, product.id))
  }

  numberOfItemsInCart(product: ProductRecord): number {
    return this.optionsInCart(product).reduce((units, { quantity }) => units + Number(quantity), 0)
  }

  totalProductsInCart(): number {
    return this.productsInCart().length
  }

  isCartEmpty(): boolean {
    return this.totalProductsInCart() === 0
  }

  getSubTotal(): number {
    return this.cartContent.sub_total ?? 0
  }

  /** Wine and spirits are sold by the case too: twelve units, or six of the large ones. */
  requiredCaseQuantity(option?: ProductOptionRecord | null): number {
    const { quantity, measure } = option?.option_params?.size ?? {}
    const large = { l: 1.5, ml: 1500 }[String(measure).toLowerCase()]
    return large && Number(quantity) >= large ? 6 : 12
  }

  isCaseAvailable(product: Product): boolean {
    if (!product?.option || !this.CASE_VIEWS.some(view => product.views?.includes(view)))
      return false
    return Number(product.option.quantity) >= this.requiredCaseQuantity(product.option)
  }

  isCaseInCart(product: Product): boolean {
    if (!product?.option) return false
    return this.quantityInCart(product) >= this.requiredCaseQuantity(product.option)
  }

  isOutOfStock(product: Product): boolean {
    return isZero(product?.option?.quantity)
  }

  isForSale(product: Product): boolean {
    return Boolean(product) && !isZero(product?.option?.price)
  }

  shouldCallForAvailability(product: Product): boolean {
    return this.isOutOfStock(product) && isZero(product?.option?.max_purchase_quantity)
  }

  getSelectedModifiers(product: Product): ProductModifier[] {
    return this.isInCart(product)?.option.selected_product_modifiers ?? []
  }

  /** Copies the add-ons chosen for `currentOption` to the same option in `options`. */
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

  calculateModifiersPrice(modifiers?: ProductModifier[] | null): number {
    return Array.isArray(modifiers) ? sumAmounts(modifiers.map(modifier => modifier?.fee)) : 0
  }
}

/** This page's copy of the shopper's cart. */
export const cartStore = service(() => new CartStore())

/** A missing amount is unknown, not zero. */
function isZero(amount?: number | string | null): boolean {
  return amount != null && Number(amount) === 0
}
