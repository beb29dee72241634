import type { ProductRecord } from '../../client/records/product'
import type { Cart } from '../../models/cart'
import { cartPosts } from '../../models/cart-posts'
import { listenToTabs } from '../../tools/listen-to-tabs'
import { sameId } from '../../tools/same-id'
import type { DeviceCarts } from './device-carts'
import { type FormerShopper, replaceFormerLine } from './former-shopper'

/** A line of the cart, with its new quantity: 0 if it was removed. */
interface Change {
  product: ProductRecord
  quantity: number
  /** The quantity comes from the stored cart. The receiving tab merges its own changes with it. */
  isFound?: boolean
  /** The shopper who signed out, and which bottles in the cart are hers. */
  former?: FormerShopper
}

interface Owner {
  readonly cart: Cart
  readonly storeId: string
  readonly deviceCarts: DeviceCarts
  /** Called after this tab's cart has taken over a change of another tab. */
  onTabChange(): void
}

/**
 * Sends each changed line of the cart to the other tabs of this browser, and takes over their changes.
 * Every tab saves its whole cart with each change: without this, it would erase the changes of other tabs.
 */
export class CartBroadcast {
  /** Lines to send once the stored cart has loaded. */
  private delayed: (() => void)[] = []
  private readonly post = listenToTabs<Change>('pellmora-cart', change => this.receive(change))

  constructor(private readonly owner: Owner) {}

  sendLine(product: ProductRecord, isFound = false) {
    const send = () => {
      const { cart, deviceCarts } = this.owner
      const quantity = cart.getProduct(product)?.quantity ?? 0
      if (sameId(product.option?.merchant_id, cart.merchantId))
        this.post({ product, quantity, isFound, former: deviceCarts.former })
    }
    const { cart } = this.owner
    // Until the stored cart has loaded, this tab may lack bottles that the other tabs have: its quantity
    // would remove them there. During an order the cart is complete, and the stored one loads only later.
    const isComplete = !cart.stored.isLoading || cartPosts().isPaused
    if (cart.getProduct(product) && !isComplete) this.delayed.push(send)
    else send()
  }

  /** The stored cart has loaded, and has changed these lines. */
  sendStoredLines(lines: ProductRecord[]) {
    for (const send of this.delayed.splice(0)) send()
    for (const line of lines) this.sendLine(line, true)
  }

  private receive({ product, quantity: received, isFound, former }: Change) {
    const { cart, storeId, deviceCarts } = this.owner
    if (!sameId(product.option?.merchant_id, cart.merchantId || storeId)) return
    // This tab is loading the same stored cart itself.
    if (isFound && cart.stored.isLoading) return
    const own = cart.getProduct(product)?.quantity ?? 0
    const key = cart._getProductKey(product)
    const quantity = isFound ? cart.stored.mergedQuantity(key, own, received) : received
    deviceCarts.former = replaceFormerLine(key, former, deviceCarts.former)
    if (quantity === own) return
    if (quantity) cart.addProduct(product, quantity, true)
    else cart.products.delete(key)
    const items = cart.getCartItems()
    if (cart.stored.isLoading) cart.stored.keepOwnQuantity(key, product.id)
    else cart.stored.setContent(items)
    cartPosts().takeItemsFromOtherTab(cart.merchantId, items)
    this.owner.onTabChange()
  }
}
