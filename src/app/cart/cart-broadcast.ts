import type { ProductRecord } from '../../client/records/product'
import type { Cart } from '../../models/cart'
import { cartSender } from '../../models/cart-sender'
import { connectTabs } from '../../tools/connect-tabs'
import { sameId } from '../../tools/same-id'
import type { DeviceCarts } from './device-carts'
import { mergeFromOtherTab, type SignedOutShopper } from './signed-out-shopper'

/**
 * The message from one tab to the others: a line of the cart with its new quantity, which is 0 if the line
 * was removed. Tabs may run different builds, so these names stay.
 */
interface LineMessage {
  product: ProductRecord
  quantity: number
  /**
   * True if the backend's copy of the cart had this quantity, and false if the shopper has chosen it. The
   * receiving tab merges a quantity from the backend with its own changes.
   */
  isFound?: boolean
  /** The shopper who has signed out, and which bottles in the cart still belong to them. */
  former?: SignedOutShopper
}

/** The part of `CartService` that `CartBroadcast` needs. */
interface CartHolder {
  readonly cart: Cart
  readonly storeId: string
  readonly deviceCarts: DeviceCarts
  /** Called after the cart on this page has taken over a change from another tab. */
  onChangeFromOtherTab(): void
}

/**
 * Tells the browser's other tabs of each changed line of the cart, and takes over their changes. After each
 * change a tab sends its whole cart to the backend. A tab without the other tabs' changes would erase them
 * there.
 */
export class CartBroadcast {
  /** Messages that wait until the stored cart has loaded. */
  private delayedMessages: (() => void)[] = []
  private readonly post = connectTabs<LineMessage>('pellmora-cart', change => this.receive(change))

  constructor(private readonly cartService: CartHolder) {}

  sendLine(product: ProductRecord, isFound = false) {
    const send = () => {
      const { cart, deviceCarts } = this.cartService
      const quantity = cart.getProduct(product)?.quantity ?? 0
      if (sameId(product.option?.merchant_id, cart.merchantId))
        this.post({ product, quantity, isFound, former: deviceCarts.signedOutShopper })
    }
    const { cart } = this.cartService
    // Until the stored cart has loaded, this tab's cart may lack bottles that other tabs have, and its
    // quantity would remove them there. So the message waits. During an order it doesn't: then this tab's
    // cart is complete, even if the stored cart has to load again after the order.
    const isComplete = !cart.sync.isLoading || cartSender().isPaused
    if (cart.getProduct(product) && !isComplete) this.delayedMessages.push(send)
    else send()
  }

  /**
   * To be called when the stored cart has been merged into this tab's cart, with the lines that have changed.
   */
  onStoredCartMerged(lines: ProductRecord[]) {
    for (const send of this.delayedMessages.splice(0)) send()
    for (const line of lines) this.sendLine(line, true)
  }

  private receive({ product, quantity: receivedQuantity, isFound, former }: LineMessage) {
    const { cart, storeId, deviceCarts } = this.cartService
    if (!sameId(product.option?.merchant_id, cart.merchantId || storeId)) return
    // Ignores the stored quantity while this tab itself is loading the same stored cart.
    if (isFound && cart.sync.isLoading) return
    const ownQuantity = cart.getProduct(product)?.quantity ?? 0
    const key = cart._getProductKey(product)
    const quantity = isFound
      ? cart.sync.mergedQuantity(key, ownQuantity, receivedQuantity)
      : receivedQuantity
    deviceCarts.signedOutShopper = mergeFromOtherTab(key, former, deviceCarts.signedOutShopper)
    if (quantity === ownQuantity) return
    if (quantity) cart.addProduct(product, quantity, true)
    else cart.products.delete(key)
    const items = cart.getCartItems()
    if (cart.sync.isLoading) cart.sync.ignoreStoredQuantity(key, product.id)
    else cart.sync.rememberStoredContent(items)
    cartSender().takeItemsFromOtherTab(cart.merchantId, items)
    this.cartService.onChangeFromOtherTab()
  }
}
