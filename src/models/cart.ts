import type { CartSyncAction, ModifierChoice, RemoteCartItem } from '../client/records/cart'
import type { ProductRecord } from '../client/records/product'
import type { OfferType } from '../client/records/search'
import { deepCopy } from '../tools/same-content'
import { sameId } from '../tools/same-id'
import { MultipleMerchantsError, OutOfStockError } from './cart-errors'
import { assertHasOption, type ProductWithOption } from './cart-item'
import { cartSender } from './cart-sender'
import { addOnId, findChosenAddOns } from './chosen-add-ons'
import { OrderableCart } from './orderable-cart'
import { StoredCartSync } from './stored-cart-sync'

type CartCallback = (cart: Cart) => void

/**
 * The shopper's cart: products of one store, either for pick-up, for delivery or for shipping.
 *
 * Each change by the shopper is checked, made, posted to the backend with the whole cart, and announced to the
 * callbacks. No change waits for the answer to a post: if a post gets lost, the next post has the whole cart
 * again.
 */
export class Cart extends OrderableCart {
  readonly changeCallbacks: CartCallback[] = []
  storedCartSync = new StoredCartSync(this)

  /**
   * Creates a cart when the shopper changes from delivery to pick-up, for example. The new cart gets the
   * products, the coupon and the callbacks of the old one. Throws if the store has too few of a product.
   */
  static fromOldCart(offer_type: OfferType, old_cart?: Cart | null): Cart {
    const cart = new Cart(offer_type)
    if (!old_cart) return cart
    for (const line of old_cart.getProductsList()) {
      assertInStock(line, line.quantity)
      cart.addProduct(line, line.quantity, true)
    }
    cart.storedCartSync = Object.assign(old_cart.storedCartSync, { cart })
    for (const line of cart.getProductsList()) cart.post('addProduct', line)
    cart.promo_code = old_cart.promo_code
    cart.changeCallbacks.push(...old_cart.changeCallbacks)
    cart.notifyChange()
    return cart
  }

  /**
   * Empties the cart on this page. The next product may then come from any store. The backend's copy of the
   * cart stays as it is.
   */
  clear(): void {
    this.reset()
    this.notifyChange()
  }

  /** Empties the cart without telling the callbacks. */
  protected override reset(): void {
    super.reset()
    this.storedCartSync.latestLoad.ignorePending()
    this.storedCartSync = new StoredCartSync(this)
  }

  /**
   * Sets the quantity of the product's line: with 2 in the cart, 3 makes 3 and not 5, and 0 removes the
   * product. With `silent` the stock isn't checked, and only a removal is posted and announced.
   */
  addProduct(product: ProductRecord, quantity?: number | null, silent = false): void {
    this.assertCanAdd(product, quantity, silent)
    const { option } = product
    const units = Number(quantity ?? 1)
    if (units <= 0) {
      this.removeProduct(product)
      return
    }

    // A new line is a copy, because the page changes `product` when the shopper chooses another option.
    const line = this.getProduct(product) ?? repairAddOns(deepCopy(product) as ProductWithOption)
    // A line that exists already keeps its add-ons, and gets the option's current price and stock.
    const { price, quantity: stock = line.option.quantity } = option
    Object.assign(line.option, { price, quantity: stock })
    // With a new price the shopper earns another store credit. A record from a merchant's own code may lack it.
    if ('store_credit_price' in option) line.option.store_credit_price = option.store_credit_price
    // A record from a merchant's own code can have a number, but carts are found again by the text.
    const merchant_id = String(option.merchant_id ?? '')
    const added = Object.assign(line, { merchant_id, price: Number(price) || 0, quantity: units })
    this.products.set(this._getProductKey(product), added)
    this.merchantId ||= merchant_id
    if (!silent) this.postAndNotify('addProduct', added)
  }

  /** Throws the error with which `addProduct` would refuse the product. Changes nothing. */
  assertCanAdd(
    product: ProductRecord,
    quantity?: number | null,
    silent = false,
  ): asserts product is ProductWithOption {
    assertHasOption(product)
    if (this.merchantId && !sameId(product.option.merchant_id, this.merchantId)) {
      throw new MultipleMerchantsError()
    }
    const units = Number(quantity ?? 1)
    if (!Number.isSafeInteger(units)) throw new Error(`Not a valid quantity: ${quantity}`)
    // Fewer bottles than before are always accepted, even if the store has sold out since.
    if (!silent && units > (this.getProduct(product)?.quantity ?? 0)) assertInStock(product, units)
  }

  removeProduct(product: ProductRecord): void {
    const option_id = this._getProductKey(product)
    this.products.delete(option_id)
    this.storedCartSync.ignoreStoredQuantity(option_id, product.id)
    this.postAndNotify('removeProduct', product)
  }

  /** Returns the new quantity. */
  incrementQuantity(product: ProductRecord): number {
    const line = this.getProduct(product)
    if (!line) {
      this.addProduct(product)
      return 1
    }
    const quantity = line.quantity + 1
    if (quantity > stockOf(line)) throw new Error(shortageText(line))
    line.quantity = quantity
    this.postAndNotify('incrementQuantity', line)
    return quantity
  }

  /** Returns the new quantity, or undefined if no unit is left. */
  decrementQuantity(product: ProductRecord): number | undefined {
    const line = this.getProduct(product)
    if (!line) return
    const quantity = line.quantity - 1
    line.quantity = quantity
    if (quantity <= 0) return void this.removeProduct(line)
    this.postAndNotify('decrementQuantity', line)
    return quantity
  }

  /**
   * Replaces the cart's content with these items of one store. Leaves out options that the store no longer has.
   * The change is neither posted nor announced.
   */
  loadFromCartItems(merchantId: string, cartItems: RemoteCartItem[]): void {
    const lines = cartItems.flatMap(item => this.lineFrom(item) ?? [])
    if (lines.some(({ option }) => !sameId(option.merchant_id, merchantId))) {
      throw new MultipleMerchantsError()
    }
    this.reset()
    this.merchantId = merchantId
    for (const line of lines) this.addProduct(line, line.quantity, true)
  }

  /** Merges the stored cart, which is the backend's copy, into this cart. */
  loadFromRemote(
    merchantId: string,
    restored?: Promise<unknown>,
  ): Promise<ProductRecord[] | undefined> {
    return this.storedCartSync.load(merchantId, restored)
  }

  /**
   * Creates a cart line from an item of the backend's cart. Returns undefined if the store no longer sells the
   * chosen size or vintage.
   */
  lineFrom(item: RemoteCartItem): ProductWithOption | undefined {
    const { product, option_id } = item
    const quantity = Number(item.quantity ?? 1)
    if (!product || !(quantity > 0)) return
    const line = this._attachProductOption({ ...product, quantity }, option_id)
    return this._constructProductModifiers(line, item)
  }

  /** Chooses the product's option with this id; undefined if the store no longer has it. */
  _attachProductOption(product: ProductRecord, optionId: string): ProductWithOption | undefined {
    try {
      const options = product.merchants?.[0]?.product_options
      const option = options?.find(({ option_id }) => sameId(option_id, optionId))
      return option && Object.assign(product, { option })
    } catch (failure) {
      console.error('Failed attaching option to product', product, failure)
    }
  }

  /** Selects the stored item's add-ons at their current fees, if the store still has them. */
  _constructProductModifiers(
    product: ProductWithOption | undefined,
    item: RemoteCartItem,
  ): ProductWithOption | undefined {
    if (!product) return
    const { option } = product
    try {
      const chosen = this.addIdToCartItems(item.product_modifiers ?? [])
      option.selected_product_modifiers = findChosenAddOns(option, chosen)
    } catch (failure) {
      console.error('Failed constructing product modifiers', product, failure)
      option.selected_product_modifiers = []
    }
    return product
  }

  /** Gives each add-on its id, which is the part of its `key` before the first "_". */
  addIdToCartItems(modifiers: StoredAddOn[]): StoredAddOn[] {
    for (const modifier of modifiers) modifier.id = addOnId(modifier)
    return modifiers
  }

  /** Describes a change of the cart for the backend. */
  createAction(action: CartSyncAction['action'], product: ProductRecord): CartSyncAction {
    assertHasOption(product)
    return {
      action,
      product_id: product.id,
      option_id: product.option.option_id,
      // Undefined only for some removals, which need no quantity.
      quantity: product.quantity as number,
    }
  }

  onChange(callback: CartCallback): void {
    this.changeCallbacks.push(callback)
  }

  /** Runs all callbacks, even if one of them fails. */
  notifyChange(): void {
    for (const callback of [...this.changeCallbacks]) {
      try {
        callback(this)
      } catch (failure) {
        console.error('A change of the cart was not taken', failure)
      }
    }
  }

  private postAndNotify(action: CartSyncAction['action'], product: ProductRecord): void {
    this.storedCartSync.hasUnsavedChange = true
    this.post(action, product)
    this.notifyChange()
  }

  /** Sends the whole cart to the backend, with the change that was made. */
  post(action: CartSyncAction['action'], product: ProductRecord): void {
    const { merchantId, storedCartSync } = this
    // A cleared cart belongs to no store, so it is not sent. While the backend's copy of the cart is loading,
    // nothing is sent either, because that would replace the copy.
    if (!merchantId || storedCartSync.isLoading) return
    const items = this.getCartItems()
    const change = { action: this.createAction(action, product), items }
    void storedCartSync.rememberPostedContent(items, cartSender().send(merchantId, change))
  }
}

interface StoredAddOn extends ModifierChoice {
  id?: string
}

/** A record from a merchant's own code can have `{}` in place of an empty list of add-ons. */
function repairAddOns(line: ProductWithOption): ProductWithOption {
  const { selected_product_modifiers: chosen } = line.option
  line.option.selected_product_modifiers = Array.isArray(chosen) ? chosen.filter(Boolean) : []
  return line
}

/** An option without a stock figure is unlimited. */
function stockOf({ option }: ProductWithOption): number {
  return Number(option.quantity ?? Number.POSITIVE_INFINITY)
}

function assertInStock(product: ProductWithOption, units: number): void {
  const stock = stockOf(product)
  if (stock <= 0) throw new OutOfStockError(`Sorry! ${product.name} is out of stock`)
  if (units > stock) throw new OutOfStockError(shortageText(product))
}

function shortageText(product: ProductWithOption): string {
  return `Sorry! We only have ${stockOf(product)} of ${product.name} available in stock`
}
