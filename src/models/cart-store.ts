import { analytics } from '../bridge/analytics/analytics-facade'
import type { CartAction, CartContent, CartRequest } from '../bridge/cart-calls'
import { isOutermost } from '../bridge/page/main-window'
import { call, register } from '../bridge/remote-function'
import type { ProductModifier, ProductOptionRecord, ProductRecord } from '../client/records/product'
import { sameId } from '../tools/same-id'
import { service } from '../tools/service'
import { sumAmounts } from '../tools/sum-amounts'
import { unheard } from '../tools/unheard'
import { ANSWERED_WITHIN, AskedTotals } from './asked-totals'
import { type CartItem, sameOption } from './cart-item'

type Product = ProductRecord | null | undefined

/**
 * What a view has of the cart, which belongs to another window or another part of the app.
 *
 * It never changes its copy: it asks the cart's owner, and whether the change was made shows when
 * the owner sends the whole cart again.
 */
export class CartStore {
  readonly CASE_VIEWS: readonly string[] = ['wine', 'spirits']
  readonly changeCallbacks: ((content: CartContent) => void)[] = []
  cartContent: CartContent = {}

  readonly #asked = new AskedTotals()
  /** Changes that depend on what is in the cart, while that is not known. */
  #waiting?: (() => void)[] = []

  constructor(
    readonly widgetName = '',
    readonly applyChangesCallback?: () => void,
  ) {
    register('Cart_cartContentChanged', content => this.#take(content))
    const question = { action_name: 'GET_CART_CONTENT', action_params: {} } as const
    call('Cart_dispatchAction', question, isOutermost()).then(
      content => this.#take(content),
      () => {}, // The next change brings the cart.
    )
    // On a page without a cart nobody answers.
    setTimeout(() => this.#goOn(), ANSWERED_WITHIN)
  }

  #take(content?: CartContent): void {
    this.__updateCart(content ?? {})
    this.#asked.shown(product => this.quantityInCart(product))
    for (const callback of this.changeCallbacks) callback(this.cartContent)
    try {
      this.applyChangesCallback?.()
    } catch {
      // The view's own concern: the next drawing shows the cart.
    }
  }

  __updateCart(content: CartContent): void {
    this.cartContent = content
    this.#goOn()
  }

  getCartContent(): CartContent {
    return this.cartContent
  }

  onCartChange(callback: (content: CartContent) => void): void {
    this.changeCallbacks.push(callback)
  }

  /** Asks the owner for a change. What comes of it is in the next content, or nowhere. */
  performChange(
    func: string,
    action_name: CartAction['action_name'],
    params?: CartAction['action_params'],
  ): void {
    const action_params = params || {}
    const label = (action_params as Partial<CartRequest>).product ?? action_params
    analytics.trackEvent(`${this.widgetName}_${func}`, func, label)
    const action = { action_name, action_params } as CartAction
    unheard(call('Cart_dispatchAction', action, isOutermost()))
  }

  /** `quantity` is what the cart shall hold of the option, not what comes on top. */
  addToCart(product: ProductRecord, quantity?: number): void {
    this.#expect(product, quantity ?? 1)
    this.performChange('addToCart', 'ADD_TO_CART', { product, quantity })
  }

  addOrRemove(product: ProductRecord, quantity?: number): void {
    this.#expect(product, quantity ?? 0)
    this.performChange('addOrRemove', 'ADD_OR_REMOVE', { product, quantity })
  }

  removeFromCart(product: ProductRecord): void {
    this.#expect(product, 0)
    this.performChange('removeFromCart', 'REMOVE_FROM_CART', product)
  }

  addOrRemoveProduct(product: ProductRecord): void {
    this.#onceKnown(product, chosen => {
      if (this.isInCart(chosen)) this.removeFromCart(chosen)
      else this.addToCart(chosen, 1)
    })
  }

  increaseQuantity(product: ProductRecord): void {
    this.increaseQuantityBy(product, 1)
  }

  increaseQuantityBy(product: ProductRecord, units: number): void {
    this.#onceKnown(product, chosen => {
      this.addToCart(chosen, this.#expectedQuantity(chosen) + units)
    })
  }

  decreaseQuantity(product: ProductRecord): void {
    this.#onceKnown(product, chosen => {
      const quantity = this.#expectedQuantity(chosen)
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

  /** Empties the cart, for another store's products. */
  setMerchant(merchantId: string): void {
    this.#asked.clear()
    this.performChange('setMerchant', 'SET_MERCHANT', merchantId)
  }

  /** "One more" in a cart that is not known yet would make one bottle of three. */
  #onceKnown(product: ProductRecord, change: (chosen: ProductRecord) => void): void {
    const chosen = { ...product } // Views choose another option in the same record.
    if (this.#waiting) this.#waiting.push(() => change(chosen))
    else change(chosen)
  }

  #goOn(): void {
    const waiting = this.#waiting ?? []
    this.#waiting = undefined
    for (const change of waiting) change()
  }

  /** Two quick taps on "+" are two bottles, though the cart still shows none of them. */
  #expectedQuantity(product: ProductRecord): number {
    return this.#asked.latest(product) ?? this.quantityInCart(product)
  }

  #expect(product: ProductRecord, quantity: number): void {
    // The cart refuses more than there is, and the next tap counts from what was there before.
    const stock = Number(product.option?.quantity ?? Number.POSITIVE_INFINITY)
    if (quantity > Math.max(stock, this.quantityInCart(product))) return
    this.#asked.add(product, Math.max(0, quantity))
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
    if (!product?.option || !product.views?.some(view => this.CASE_VIEWS.includes(view)))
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

  /** Gives the chosen add-ons to the same option in another list. */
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

/** This page's own mirror of the shopper's cart. */
export const cartStore = service(() => new CartStore())

/** A missing amount is unknown, not zero. */
function isZero(amount?: number | string | null): boolean {
  return amount != null && Number(amount) === 0
}
