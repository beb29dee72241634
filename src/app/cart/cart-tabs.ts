import type { ProductRecord } from '../../client/records/product'
import type { Cart } from '../../models/cart'
import { cartPosts } from '../../models/cart-posts'
import { listenToTabs } from '../../tools/listen-to-tabs'
import { sameId } from '../../tools/same-id'
import type { DeviceCarts } from './device-carts'
import { type FormerShopper, replaceFormerLine } from './former-shopper'

/** What a line holds from now on; nothing, when it is gone. */
interface Change {
  product: ProductRecord
  quantity: number
  /** It has come with the stored cart. What the other tab has changed since counts beside it. */
  isFound?: boolean
  /** Somebody else may have left some of them. */
  former?: FormerShopper
}

interface Owner {
  readonly cart: Cart
  readonly storeId: string
  readonly deviceCarts: DeviceCarts
  /** What another tab has stored is in this one's cart, too. */
  changedElsewhere(): void
}

/**
 * The same cart may stand in another tab. Each change is stored with the whole cart, so a tab that did
 * not know of a bottle would put it back on the shelf.
 */
export class CartTabs {
  /** To be told once the cart is whole. */
  private late: (() => void)[] = []
  private readonly post = listenToTabs<Change>('pellmora-cart', change => this.take(change))

  constructor(private readonly owner: Owner) {}

  sendLine(product: ProductRecord, isFound = false) {
    const tell = () => {
      const { cart, deviceCarts } = this.owner
      const quantity = cart.getProduct(product)?.quantity ?? 0
      if (sameId(product.option?.merchant_id, cart.merchantId))
        this.post({ product, quantity, isFound, former: deviceCarts.former })
    }
    const { cart } = this.owner
    // None is none. Another number of a cart that is not whole yet would take bottles out of theirs. What
    // is being ordered is whole, and the answer to the order ends the wait for the stored cart.
    const isWhole = !cart.stored.isLoading || cartPosts().isPaused
    if (cart.getProduct(product) && !isWhole) this.late.push(tell)
    else tell()
  }

  /** The stored cart has come, and brought this. */
  sendStoredLines(lines: ProductRecord[]) {
    for (const tell of this.late.splice(0)) tell()
    for (const line of lines) this.sendLine(line, true)
  }

  private take({ product, quantity: told, isFound, former }: Change) {
    const { cart, storeId, deviceCarts } = this.owner
    if (!sameId(product.option?.merchant_id, cart.merchantId || storeId)) return
    // It finds the same itself.
    if (isFound && cart.stored.isLoading) return
    const here = cart.getProduct(product)?.quantity ?? 0
    const key = cart._getProductKey(product)
    const quantity = isFound ? cart.stored.mergedQuantity(key, here, told) : told
    deviceCarts.former = replaceFormerLine(key, former, deviceCarts.former)
    if (quantity === here) return
    if (quantity) cart.addProduct(product, quantity, true)
    else cart.products.delete(key)
    const items = cart.getCartItems()
    if (cart.stored.isLoading) cart.stored.keepOwnQuantity(key, product.id)
    else cart.stored.setContent(items)
    cartPosts().takeItemsFromOtherTab(cart.merchantId, items)
    this.owner.changedElsewhere()
  }
}
