import { isOurOutermostWindow } from '../../bridge/page/main-window'
import { call } from '../../bridge/remote-function'
import type { ProductRecord } from '../../client/records/product'
import { messages } from '../../common/message-service'
import { CartStore, cartStore } from '../../models/cart-store'
import { merchantsService } from '../../models/merchants-service'
import { joinRepeatedCalls } from '../../tools/join-repeated-calls'
import { sameId } from '../../tools/same-id'

/**
 * The cart on a page with many stores. It can have bottles of only one store at a time. Before the shopper
 * adds a bottle of another store, they have to agree that the cart is emptied.
 */
export class SingleStoreCart extends CartStore {
  /** The store that the shopper has opened last. */
  private shownStoreId = ''
  /** Asks the shopper whether the cart may be emptied for another store. Two quick taps ask only once. */
  private readonly confirmSwitch = joinRepeatedCalls(async (storeId: string) => {
    const [from, to] = await Promise.all([this.cartContent.merchant_id, storeId].map(loadStoreName))
    const question = `Your cart has bottles from ${from}. Would you like to clear your cart and switch to ${to} instead?`
    return messages().confirm(question, undefined, undefined, [
      { text: 'No, keep my cart.', type: 'button-stable', onTap: () => false },
      {
        text: 'Yes, clear my cart and switch my store.',
        type: 'button-pellmora-alt',
        onTap: () => true,
      },
    ])
  })

  /** Called when the shopper opens a store. An empty cart is switched to that store. */
  onStoreOpened(storeId: string) {
    this.shownStoreId = storeId
    this.whenCartIsKnown(storeId, async id => {
      await this.loadStoredCartBeforeSwitch(id)
      if (id === this.shownStoreId && this.isCartEmpty()) this.startEmptyCartAt(id)
    })
  }

  /** Whether the cart has bottles of this store, so that the shopper can check out there. */
  hasBottlesOf(storeId: string): boolean {
    return !this.isCartEmpty() && this.isForStore(storeId)
  }

  override addToCart(product: ProductRecord, quantity?: number) {
    this.whenCartIsKnown(product, async chosen => {
      const storeId = chosen.option?.merchant_id ?? chosen.merchants?.[0]?.merchant_id
      if (storeId && !this.isForStore(storeId)) {
        await this.loadStoredCartBeforeSwitch(storeId).finally(this.slowChanges.track(chosen))
        if (!this.isCartEmpty() && !(await this.confirmSwitch(storeId))) return
        this.startEmptyCartAt(storeId)
      }
      super.addToCart(chosen, quantity)
    })
  }

  /** Waits until the backend's copy of the cart has loaded. It may have bottles from an earlier visit. */
  private async loadStoredCartBeforeSwitch(storeId: string) {
    if (this.isForStore(storeId)) return
    const request = { action_name: 'GET_CART_CONTENT', action_params: { isLoaded: true } } as const
    const content = await call('Cart_dispatchAction', request, isOurOutermostWindow()).catch(
      () => undefined,
    )
    if (content) this.__updateCart(content)
  }

  private isForStore(storeId: string) {
    return sameId(this.cartContent.merchant_id, storeId)
  }

  private startEmptyCartAt(storeId: string) {
    if (!this.isForStore(storeId)) this.setMerchant(storeId)
  }
}

export const singleStoreCart = () => cartStore() as SingleStoreCart

async function loadStoreName(storeId?: string): Promise<string> {
  const store = await merchantsService()
    .getMerchant(storeId)
    .catch(() => undefined)
  return store?.name ?? 'another store'
}
