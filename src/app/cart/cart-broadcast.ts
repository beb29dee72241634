import type { ProductRecord } from '../../client/records/product'
import type { Cart } from '../../models/cart'
import { cartPosts } from '../../models/cart-posts'
import { listenToTabs } from '../../tools/listen-to-tabs'
import { sameId } from '../../tools/same-id'
import type { DeviceCarts } from './device-carts'
import { type FormerShopper, mergeFormerShopper } from './former-shopper'

/**
 * What one tab tells the others: a line of the cart with its new quantity, which is 0 if the line was
 * removed.
 */
interface LineMessage {
  product: ProductRecord
  quantity: number
  /**
   * True if the quantity comes from the stored cart, and not from the shopper. The other tab then merges it
   * with its own changes.
   */
  isFound?: boolean
  /** The shopper who has signed out, and which bottles in the cart are still hers. */
  former?: FormerShopper
}

/** The part of `CartOwner` that is needed here. */
interface Owner {
  readonly cart: Cart
  readonly storeId: string
  readonly deviceCarts: DeviceCarts
  /** Called after this tab's cart has taken over a change of another tab. */
  onChangeFromOtherTab(): void
}

/**
 * Tells the browser's other tabs of each changed line of the cart, and takes over their changes. Every tab
 * saves its whole cart after each change. If it did not know the changes of the other tabs, it would erase
 * them.
 */
export class CartBroadcast {
  /** Messages that wait until the stored cart has loaded. */
  private delayed: (() => void)[] = []
  private readonly post = listenToTabs<LineMessage>('pellmora-cart', change => this.receive(change))

  constructor(private readonly cartOwner: Owner) {}

  sendLine(product: ProductRecord, isFound = false) {
    const send = () => {
      const { cart, deviceCarts } = this.cartOwner
      const quantity = cart.getProduct(product)?.quantity ?? 0
      if (sameId(product.option?.merchant_id, cart.merchantId))
        this.post({ product, quantity, isFound, former: deviceCarts.formerShopper })
    }
    const { cart } = this.cartOwner
    // Until the stored cart has loaded, this tab may have fewer bottles than the others, and its quantity
    // would remove theirs. During an order it can send at once: its cart is complete then, and the stored
    // cart loads only after the order.
    const isComplete = !cart.sync.isLoading || cartPosts().isPaused
    if (cart.getProduct(product) && !isComplete) this.delayed.push(send)
    else send()
  }

  /** To be called when the stored cart has loaded, with the lines that it has changed in this tab's cart. */
  sendStoredLines(lines: ProductRecord[]) {
    for (const send of this.delayed.splice(0)) send()
    for (const line of lines) this.sendLine(line, true)
  }

  private receive({ product, quantity: received, isFound, former }: LineMessage) {
    const { cart, storeId, deviceCarts } = this.cartOwner
    if (!sameId(product.option?.merchant_id, cart.merchantId || storeId)) return
    // Ignores the stored quantity while this tab itself is loading the same stored cart.
    if (isFound && cart.sync.isLoading) return
    const own = cart.getProduct(product)?.quantity ?? 0
    const key = cart._getProductKey(product)
    const quantity = isFound ? cart.sync.mergedQuantity(key, own, received) : received
    deviceCarts.formerShopper = mergeFormerShopper(key, former, deviceCarts.formerShopper)
    if (quantity === own) return
    if (quantity) cart.addProduct(product, quantity, true)
    else cart.products.delete(key)
    const items = cart.getCartItems()
    if (cart.sync.isLoading) cart.sync.preferPageQuantity(key, product.id)
    else cart.sync.noteContent(items)
    cartPosts().takeItemsFromOtherTab(cart.merchantId, items)
    this.cartOwner.onChangeFromOtherTab()
  }
}
