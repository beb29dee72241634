import type { ProductRecord } from '../../client/records/product'
import type { Cart } from '../../models/cart'
import { cartPosts } from '../../models/cart-posts'
import { betweenTabs } from '../../tools/between-tabs'
import { sameId } from '../../tools/same-id'

/** What a line holds from now on; nothing, when it is gone. */
interface Change {
  product: ProductRecord
  quantity: number
}

interface Owner {
  readonly cart: Cart
  readonly storeId: string
  /** What another tab has stored is in this one's cart, too. */
  changedElsewhere(): void
}

/**
 * The same cart may stand in another tab. Each change is stored with the whole cart, so a tab that did
 * not know of a bottle would put it back on the shelf.
 */
export class CartTabs {
  private readonly post = betweenTabs<Change>('pellmora-cart', change =>
    this.owner.cart.stored.whenHere(() => this.take(change)),
  )

  constructor(private readonly owner: Owner) {}

  tell(product: ProductRecord) {
    const tell = () => {
      const { cart } = this.owner
      if (sameId(product.option?.merchant_id, cart.merchantId))
        this.post({ product, quantity: cart.getProduct(product)?.quantity ?? 0 })
    }
    const { cart } = this.owner
    // None is none. Another number of a cart that is not whole yet would take bottles out of theirs.
    if (cart.getProduct(product)) cart.stored.whenHere(tell)
    else tell()
  }

  private take({ product, quantity }: Change) {
    const { cart, storeId } = this.owner
    if (!sameId(product.option?.merchant_id, cart.merchantId || storeId)) return
    if (quantity === (cart.getProduct(product)?.quantity ?? 0)) return
    if (quantity) cart.addProduct(product, quantity, true)
    else cart.products.delete(cart._getProductKey(product))
    const items = cart.getCartItems()
    cart.stored.found(items)
    cartPosts().keepUp(cart.merchantId, items)
    this.owner.changedElsewhere()
  }
}
