import { succeeded } from '../client/api-result'
import { orvix } from '../client/orvix'
import type { CartSyncAction, ModifierChoice, RemoteCartItem } from '../client/records/cart'
import type { ProductRecord } from '../client/records/product'
import type { OfferType } from '../client/records/search'
import { latest } from '../tools/latest'
import { copyOf } from '../tools/same-content'
import { sameId } from '../tools/same-id'
import { MultipleMerchantsError, OutOfStockError } from './cart-errors'
import { type CartItem, type ChosenProduct, mustHaveOption, together } from './cart-item'
import { cartPosts } from './cart-posts'
import { OrderableCart } from './orderable-cart'

type CartCallback = (cart: Cart) => void

/** A stored cart that has not come yet. */
interface Awaited {
  /** What was in the cart when it was asked for, by the key of the line. */
  readonly before: ReadonlyMap<string, number>
  /** The last change since. Sent on, it would put the cart without the stored one in its place. */
  change?: [CartSyncAction['action'], ProductRecord]
}

/**
 * The shopper's cart: products of one store, for one offer type.
 *
 * A change is checked first, then made, posted to the backend with the whole cart, and announced.
 * Only an order waits for the post: if it gets lost, the next one carries everything again.
 */
export class Cart extends OrderableCart {
  readonly changeCallbacks: CartCallback[] = []
  /** Stored carts on their way. A cart that takes over this one's lines gets them too. */
  private loads = latest()
  private awaited?: Awaited
  private successor?: Cart

  /** The same products for another offer type. If one cannot be had any more, the old cart stays. */
  static fromOldCart(offer_type: OfferType, old_cart?: Cart | null): Cart {
    const cart = new Cart(offer_type)
    if (!old_cart) return cart
    for (const line of old_cart.getProductsList()) {
      mustBeInStock(line, line.quantity)
      cart.addProduct(line, line.quantity, true)
    }
    cart.awaited = old_cart.awaited
    for (const line of cart.getProductsList()) cart.post('addProduct', line)
    cart.promo_code = old_cart.promo_code
    cart.changeCallbacks.push(...old_cart.changeCallbacks)
    cart.loads = old_cart.loads
    old_cart.successor = cart
    cart.notifyChange()
    return cart
  }

  /** Also forgets the store. The backend hears of it with the next change. */
  clear(): void {
    this.reset()
    this.notifyChange()
  }

  protected override reset(): void {
    super.reset()
    this.loads() // What is still on its way is no longer the latest.
    this.awaited = undefined
  }

  /**
   * `quantity` is the line's new total, and 0 takes the product out. A silent add asks for no stock
   * and tells nobody.
   */
  addProduct(product: ProductRecord, quantity?: number | null, silent = false): void {
    mustHaveOption(product)
    const { option } = product
    if (this.merchantId && !sameId(option.merchant_id, this.merchantId)) {
      throw new MultipleMerchantsError()
    }
    const units = Number(quantity ?? 1)
    if (!Number.isSafeInteger(units)) throw new Error(`Not a valid quantity: ${quantity}`)
    if (units <= 0) {
      this.removeProduct(product)
      return
    }
    // Fewer bottles than before can always be had, whatever was sold to others meanwhile.
    if (!silent && units > (this.getProduct(product)?.quantity ?? 0)) mustBeInStock(product, units)

    // The line is a copy: views go on choosing options and add-ons in their own record. Once there,
    // it keeps its add-ons, but takes over what the option costs and how much is left of it now.
    const line = this.getProduct(product) ?? withAddOns(copyOf(product) as ChosenProduct)
    const { price, quantity: stock = line.option.quantity } = option
    Object.assign(line.option, { price, quantity: stock })
    const merchant_id = option.merchant_id ?? ''
    const added = Object.assign(line, { merchant_id, price: Number(price) || 0, quantity: units })
    this.products.set(this._getProductKey(product), added)
    this.merchantId ||= merchant_id
    if (!silent) this.changed('addProduct', added)
  }

  removeProduct(product: ProductRecord): void {
    this.products.delete(this._getProductKey(product))
    this.changed('removeProduct', product)
  }

  /** Gives the new quantity. */
  incrementQuantity(product: ProductRecord): number {
    const line = this.getProduct(product)
    if (!line) {
      this.addProduct(product)
      return 1
    }
    const quantity = line.quantity + 1
    if (quantity > stockOf(line)) throw new Error(shortage(line))
    line.quantity = quantity
    this.changed('incrementQuantity', line)
    return quantity
  }

  /** Gives the new quantity, or nothing when no line is left. */
  decrementQuantity(product: ProductRecord): number | undefined {
    const line = this.getProduct(product)
    if (!line) return
    const quantity = line.quantity - 1
    line.quantity = quantity
    if (quantity <= 0) return void this.removeProduct(line)
    this.changed('decrementQuantity', line)
    return quantity
  }

  /** Moves the cart to another store with what that store has of it. Nobody is told. */
  loadFromCartItems(merchantId: string, cartItems: RemoteCartItem[]): void {
    const lines = cartItems.flatMap(item => this.lineFrom(item) ?? [])
    if (lines.some(({ option }) => !sameId(option.merchant_id, merchantId))) {
      throw new MultipleMerchantsError()
    }
    this.reset()
    this.merchantId = merchantId
    for (const line of lines) this.addProduct(line, line.quantity, true)
  }

  /**
   * Brings back what the shopper left in the cart of a store. Until that has come, what she changes is
   * kept here. `kept` is what the backend may lack of it. Answers, always, whether it has come; nothing,
   * when it is no longer wanted.
   */
  async loadFromRemote(
    merchantId: string,
    kept?: Promise<CartItem[]>,
  ): Promise<boolean | undefined> {
    const isLatest = this.loads()
    this.awaited ??= {
      before: new Map([...this.products].map(([key, { quantity }]) => [key, quantity])),
    }
    // What she has just put in there may still be on its way.
    await cartPosts.arrived()
    const answer = await orvix()
      .cartSync.get(merchantId)
      .catch(() => undefined)
    const more = (await kept) ?? []
    if (!isLatest()) return undefined
    if (!succeeded(answer)) return false
    this.current.merge(merchantId, answer?.data?.cart?.items ?? [], more)
    return true
  }

  /** Whether she has changed something that only this page knows of. */
  get isUnstored(): boolean {
    return this.awaited?.change !== undefined
  }

  private get current(): Cart {
    return this.successor ? this.successor.current : this
  }

  private merge(merchantId: string, items: RemoteCartItem[], kept: CartItem[]): void {
    const { before, change } = this.awaited ?? {}
    this.awaited = undefined
    if (this.merchantId && !sameId(this.merchantId, merchantId)) {
      if (change) this.post(...change)
      return
    }
    const stored = this.stored(merchantId, items)
    const lines = together(stored, kept)
    for (const line of lines) {
      // What was here before may be among what she left there. What she has put in since is not.
      const had = before?.get(this._getProductKey(line)) ?? 0
      const since = (this.getProduct(line)?.quantity ?? 0) - had
      const quantity = Math.max(line.quantity ?? 1, had) + since
      if (quantity > 0) this.addProduct(line, quantity, true)
    }
    if (lines.length > 0) this.notifyChange()
    const isStored =
      this.products.size === stored.length &&
      stored.every(line => this.getProduct(line)?.quantity === line.quantity)
    const [own] = this.getProductsList()
    // Put in before she signed in, for one: until now her account knows nothing of it.
    if (isStored) cartPosts.foundStored(merchantId)
    else if (change) this.post(...change)
    else if (own) this.post('addProduct', own)
  }

  private stored(merchantId: string, items: RemoteCartItem[]): ChosenProduct[] {
    const stored = items.flatMap(
      item => this._constructProductModifiers(this.lineFrom(item), item) ?? [],
    )
    const lines = stored.filter(({ option }) => sameId(option.merchant_id, merchantId))
    if (lines.length < stored.length) console.warn('Left out stored products of another store')
    return lines
  }

  /** Nothing when the store no longer has that option. */
  private lineFrom({ product, option_id, quantity }: RemoteCartItem): ChosenProduct | undefined {
    const units = Number(quantity ?? 1)
    if (!product || !(units > 0)) return
    return this._attachProductOption({ ...product, quantity: units }, option_id)
  }

  _attachProductOption(product: ProductRecord, optionId: string): ChosenProduct | undefined {
    try {
      const options = product.merchants?.[0]?.product_options
      const option = options?.find(({ option_id }) => sameId(option_id, optionId))
      return option && Object.assign(product, { option })
    } catch (failure) {
      console.error('Failed attaching option to product', product, failure)
    }
  }

  /** Chooses the add-ons again, at today's fees; those that the store dropped are left out. */
  _constructProductModifiers(
    product: ChosenProduct | undefined,
    item: RemoteCartItem,
  ): ChosenProduct | undefined {
    if (!product) return
    const { option } = product
    try {
      const chosen = this.addIdToCartItems(item.product_modifiers ?? [])
      option.selected_product_modifiers = chosen.flatMap(
        ({ id }) => option.product_modifiers?.find(offered => sameId(offered.id, id)) ?? [],
      )
    } catch (failure) {
      console.error('Failed constructing product modifiers', product, failure)
      option.selected_product_modifiers = []
    }
    return product
  }

  /** The backend adds to a key what it likes, after a "_". */
  addIdToCartItems(modifiers: StoredModifier[]): StoredModifier[] {
    for (const modifier of modifiers) modifier.id = String(modifier.key).split('_')[0]
    return modifiers
  }

  createAction(action: CartSyncAction['action'], product: ProductRecord): CartSyncAction {
    mustHaveOption(product)
    return {
      action,
      product_id: product.id,
      option_id: product.option.option_id,
      // A product that is taken out on its own page carries none.
      quantity: product.quantity as number,
    }
  }

  onChange(callback: CartCallback): void {
    this.changeCallbacks.push(callback)
  }

  /** The change is done: a callback that fails must neither undo it nor keep it from the others. */
  notifyChange(): void {
    for (const callback of [...this.changeCallbacks]) {
      try {
        callback(this)
      } catch (failure) {
        console.error('A change of the cart was not taken', failure)
      }
    }
  }

  private changed(action: CartSyncAction['action'], product: ProductRecord): void {
    this.post(action, product)
    this.notifyChange()
  }

  private post(action: CartSyncAction['action'], product: ProductRecord): void {
    // Just cleared: there is no store whose stored cart could follow.
    if (!this.merchantId) return
    if (this.awaited) {
      this.awaited.change = [action, product]
      return
    }
    const actions = [this.createAction(action, product)]
    cartPosts.send(this.merchantId, { actions, items: this.getCartItems() })
  }
}

interface StoredModifier extends ModifierChoice {
  id?: string
}

/** The record may be of the merchant's own making, where an empty list can be an empty record. */
function withAddOns(line: ChosenProduct): ChosenProduct {
  const { selected_product_modifiers: chosen } = line.option
  line.option.selected_product_modifiers = Array.isArray(chosen) ? chosen.filter(Boolean) : []
  return line
}

/** An option that names no stock has no limit. */
function stockOf({ option }: ChosenProduct): number {
  return Number(option.quantity ?? Number.POSITIVE_INFINITY)
}

function mustBeInStock(product: ChosenProduct, units: number): void {
  const stock = stockOf(product)
  if (stock <= 0) throw new OutOfStockError(`Sorry! ${product.name} is out of stock`)
  if (units > stock) throw new OutOfStockError(shortage(product))
}

function shortage(product: ChosenProduct): string {
  return `Sorry! We only have ${stockOf(product)} of ${product.name} available in stock`
}
