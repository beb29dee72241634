import type { ProductRecord } from '../../client/records/product'
import type { Cart } from '../../models/cart'
import { type CartQuantities, cartSender, commonItems } from '../../models/cart-sender'
import { connectTabs } from '../../tools/connect-tabs'
import { sameId } from '../../tools/same-id'
import { startStopwatch } from '../../tools/stopwatch'

/**
 * A message from one tab to the others: a changed line of the cart with its new quantity, which is 0 for a
 * removed line. Tabs may run different versions of this code, so the fields must not be renamed.
 */
interface LineMessage {
  product: ProductRecord
  quantity: number
  /** The quantity comes from the backend. The receiving tab merges it with its own changes. */
  isFound?: boolean
  /** The id of the shopper whose cart it is, or '' for a guest. Older versions lack it. */
  whose?: string
}

/**
 * A message from one tab to the others: a cart that is on its way to the backend, or a guest's cart in this browser.
 */
interface CartMessage {
  storeId: string
  /** The id of the shopper whose cart it is, or '' for a guest. */
  whose: string
  /** Missing for a guest's cart: the other tabs read it from the browser's copy. */
  items?: CartQuantities
}

/** The part of `CartService` that `CartBroadcast` needs. */
interface CartHolder {
  readonly cart: Cart
  readonly storeId: string
  /** Called after the cart on this page has taken over a change from another tab. */
  onChangeFromOtherTab(): void
  /** Takes over the cart that another page has left in this browser. */
  catchUp(): void
}

/**
 * Tells the browser's other tabs of each changed line of the cart, and takes over their changes. Each change
 * sends the tab's whole cart to the backend, so a tab that missed another tab's change would erase it there.
 */
export class CartBroadcast {
  /** Messages that wait until the backend's copy of the cart has loaded. */
  private delayedMessages: (() => void)[] = []
  private readonly post = connectTabs<LineMessage>('pellmora-cart', change => this.receive(change))

  private readonly postCart = connectTabs<CartMessage>('pellmora-whole-cart', message =>
    this.receiveCart(message),
  )

  constructor(private readonly cartService: CartHolder) {}

  /**
   * Tells the other tabs which cart this tab has just sent to the backend, or that the browser has a guest's new cart.
   */
  sendCart(storeId: string, items?: CartQuantities) {
    this.postCart({ storeId, whose: cartSender().shopperId ?? '', items })
  }

  private receiveCart({ storeId, whose, items }: CartMessage) {
    const { cart, storeId: ownStoreId } = this.cartService
    if (!sameId(storeId, cart.merchantId || ownStoreId)) return
    const { storedCartSync } = cart
    if (items) {
      storedCartSync.loadAgain()
      // Now the stored cart may have the bottles that both tabs have. Those that this tab adds later are new.
      if (whose === cartSender().shopperId)
        storedCartSync.addPossibleStoredContents(commonItems(cart.getCartItems(), items))
      else cartSender().postOfOtherTab = { storeId, shopperId: whose, items, age: startStopwatch() }
    } else if (cartSender().isGuest) this.cartService.catchUp()
  }

  sendLine(product: ProductRecord, isFound = false) {
    const send = () => {
      const { cart } = this.cartService
      const quantity = cart.getProduct(product)?.quantity ?? 0
      if (sameId(product.option?.merchant_id, cart.merchantId))
        this.post({
          product,
          quantity,
          isFound,
          whose: cartSender().shopperId ?? '',
        })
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

  private receive({ product, quantity: receivedQuantity, isFound, whose }: LineMessage) {
    const { cart, storeId } = this.cartService
    if (!sameId(product.option?.merchant_id, cart.merchantId || storeId)) return
    // If the two tabs disagree about who is signed in, the one that is behind will load the stored cart anyway. Tabs
    // with a guest's cart read the browser's copy instead.
    const { shopperId = '', isGuest, isPaused } = cartSender()
    if (whose !== undefined && (isGuest || whose !== shopperId)) return
    // This tab is loading the same stored cart, and gets the quantity from there. During an order, the ordered bottles
    // are missing there, but this tab still has them.
    if (isFound && (cart.storedCartSync.isLoading || isPaused)) return
    const ownQuantity = cart.getProduct(product)?.quantity ?? 0
    const key = cart._getProductKey(product)
    const quantity = isFound
      ? cart.storedCartSync.mergedQuantity(key, ownQuantity, receivedQuantity)
      : receivedQuantity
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
