import type { ProductRecord } from '../../client/records/product'
import type { Cart } from '../../models/cart'
import { cartSender } from '../../models/cart-sender'
import { connectTabs } from '../../tools/connect-tabs'
import { sameId } from '../../tools/same-id'
import type { DeviceCarts } from './device-carts'
import { mergeSignedOutShoppers, type SignedOutShopper } from './signed-out-shopper'

/**
 * A message from one tab to the others: a changed line of the cart with its new quantity, which is 0 for a
 * removed line. Tabs may run different versions of this code, so the fields must not be renamed.
 */
interface LineMessage {
  product: ProductRecord
  quantity: number
  /** The quantity comes from the backend. The receiving tab merges it with its own changes. */
  isFound?: boolean
  /** The shopper who has signed out, but whose bottles are still in the cart. */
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
 * Tells the browser's other tabs of each changed line of the cart, and takes over their changes. Each change
 * sends the tab's whole cart to the backend, so a tab that missed another tab's change would erase it there.
 */
export class CartBroadcast {
  /** Messages that wait until the backend's copy of the cart has loaded. */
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
    // While the stored cart is loading, this tab may lack bottles, and its quantity would remove them from the
    // other tabs, too. While an order is being sent (`isPaused`), this tab already has the complete cart.
    const isComplete = !cart.storedCartSync.isLoading || cartSender().isPaused
    if (cart.getProduct(product) && !isComplete) this.delayedMessages.push(send)
    else send()
  }

  /** `lines` are the lines of this page's cart that the backend's copy of the cart has changed. */
  onStoredCartMerged(lines: ProductRecord[]) {
    for (const send of this.delayedMessages.splice(0)) send()
    for (const line of lines) this.sendLine(line, true)
  }

  private receive({ product, quantity: receivedQuantity, isFound, former }: LineMessage) {
    const { cart, storeId, deviceCarts } = this.cartService
    if (!sameId(product.option?.merchant_id, cart.merchantId || storeId)) return
    // This tab is loading the same stored cart, and gets the quantity from there.
    if (isFound && cart.storedCartSync.isLoading) return
    const ownQuantity = cart.getProduct(product)?.quantity ?? 0
    const key = cart._getProductKey(product)
    const quantity = isFound
      ? cart.storedCartSync.mergedQuantity(key, ownQuantity, receivedQuantity)
      : receivedQuantity
    deviceCarts.signedOutShopper = mergeSignedOutShoppers(key, former, deviceCarts.signedOutShopper)
    if (quantity === ownQuantity) return
    if (quantity) cart.addProduct(product, quantity, true)
    else cart.products.delete(key)
    const items = cart.getCartItems()
    if (cart.storedCartSync.isLoading) cart.storedCartSync.ignoreStoredQuantity(key, product.id)
    else cart.storedCartSync.rememberStoredContent(items)
    cartSender().setItemsToRepeat(cart.merchantId, items)
    this.cartService.onChangeFromOtherTab()
  }
}
