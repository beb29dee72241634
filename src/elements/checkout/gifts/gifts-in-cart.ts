import type { AddToCartRequest, CartAction, CartContent } from '../../../bridge/cart-calls'
import { channel } from '../../../bridge/channel'
import type { ProductRecord } from '../../../client/records/product'
import { sameOption } from '../../../models/cart-item'
import { PendingQuantities } from '../../../models/pending-quantities'
import { browserStorage } from '../../../tools/browser-storage'
import { lazyService } from '../../../tools/lazy-service'
import { cart } from '../../services/cart'
import { shopper } from '../../services/shopper'

const STORAGE_KEY = 'pellmora-gifts-in-cart'

/** Stored in the browser, because companies often finish an order of gifts some days later. */
interface StoredCount {
  /** Missing for a guest, who may sign in later. */
  shopperId?: string
  /** How many bottles of each option, that is, of each size or vintage, are gifts. The keys are the options' ids. */
  units: Record<string, number>
}

/**
 * A company orders gifts for many people in an order of its own, and not with the cart. But the list of gifts puts the
 * chosen bottles into the shopper's cart. This class counts them, and takes them out again after the order of gifts.
 * Bottles from elsewhere stay, also those of the same option.
 *
 * With 2 bottles in the cart, and a third one from the list of gifts, 2 are left after the order.
 */
class GiftsInCart {
  /** The quantities that were requested from the list of gifts, and that the cart doesn't have yet. */
  private readonly requested = new PendingQuantities()
  private lastContent = cart().getCartContent()

  constructor() {
    cart().onCartChange(content => this.countChange(content))
  }

  /** `frame` shows the list of gifts. */
  watchGiftList(frame: HTMLIFrameElement) {
    channel().addListener('Cart_dispatchAction_request', (data, asker) => {
      const { action_name, action_params } = (data as { inner_data: CartAction }).inner_data
      if (asker !== frame.contentWindow || !/^(ADD|REMOVE)_/.test(action_name)) return
      const { product = action_params as ProductRecord, quantity } = Object(
        action_params,
      ) as Partial<AddToCartRequest>
      this.requested.rememberQuantity(product, quantity ?? (action_name === 'ADD_TO_CART' ? 1 : 0))
    })
  }

  /** To be called when the gifts are ordered. */
  takeOutOfCart() {
    const { units = {} } = this.storedCount
    for (const line of cart().productsInCart()) {
      const giftCount = units[line.option.option_id]
      if (giftCount) cart().addOrRemove(line, line.quantity - giftCount)
    }
    this.store({})
  }

  private countChange(content: CartContent) {
    const { lastContent } = this
    const { units = {} } = this.storedCount
    this.lastContent = content
    const removed = lastContent.products?.filter(line => !quantityIn(content, line)) ?? []
    for (const line of [...(content.products ?? []), ...removed]) {
      const id = line.option?.option_id ?? ''
      const quantity = quantityIn(content, line)
      const change = quantity - quantityIn(lastContent, line)
      if (change && this.requested.latest(line) !== undefined) units[id] = (units[id] ?? 0) + change
      units[id] = Math.max(0, Math.min(units[id] ?? 0, quantity))
    }
    this.requested.removeFulfilled(product => quantityIn(content, product))
    this.store(units)
  }

  private get storedCount() {
    const stored = browserStorage.fetchRecord<StoredCount>(STORAGE_KEY)
    const { customer } = shopper
    // Undefined means that it isn't known yet who is signed in.
    const isOfOtherShopper =
      customer !== undefined && stored.shopperId && stored.shopperId !== customer?.id
    return isOfOtherShopper ? {} : stored
  }

  private store(units: StoredCount['units']) {
    const shopperId = shopper.customer?.id ?? this.storedCount.shopperId
    browserStorage.store(STORAGE_KEY, JSON.stringify({ shopperId, units } satisfies StoredCount))
  }
}

function quantityIn({ products = [] }: CartContent, product: ProductRecord): number {
  return Number(products.find(line => sameOption(line, product))?.quantity ?? 0)
}

export const giftsInCart = lazyService(() => new GiftsInCart())
