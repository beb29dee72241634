import type { AddToCartRequest } from '../../bridge/cart-calls'
import { LEFT_CHANGES_KEY, type LeftCartChanges } from '../../bridge/left-cart-changes'
import type { ProductRecord } from '../../client/records/product'
import { storage } from '../../common/storage-service'
import type { Cart } from '../../models/cart'
import { runInOneTab } from '../../models/order-lock'
import { inBackground } from '../../tools/in-background'
import { sameId } from '../../tools/same-id'
import { waitAtMost } from '../../tools/wait-at-most'

/** In ms: a shopper who comes back later no longer expects the bottle in the cart. */
const EXPIRY_MS = 60 * 60_000
/** In ms. This page reads the site's storage through the merchant's page, which may never answer if it is blocked. */
const STORAGE_TIMEOUT_MS = 5_000

/** The part of `CartService` that makes the changes. */
interface CartChanger {
  readonly cart: Cart
  addOrRemove(product: ProductRecord, quantity?: number): Promise<unknown>
}

/**
 * The changes that shoppers made on earlier pages of the site, and that no cart has received, because the
 * shopper left while the cart was loading.
 */
export class EarlierPagesChanges {
  /** The store and the stored text of the changes that were last put into the cart, so that this happens only once. */
  private lastApplied = ''

  /**
   * Puts the changes for this store into its cart, before the backend's copy is merged. Those for other stores stay.
   */
  applyTo(cartService: CartChanger, storeId: string): Promise<void> {
    const { storedCartSync } = cartService.cart
    const make = async () => {
      const text = await waitAtMost(STORAGE_TIMEOUT_MS, storage().fetch(LEFT_CHANGES_KEY))
      // The cart may belong to another store by now.
      if (!text || storedCartSync !== cartService.cart.storedCartSync) return
      // Several scripts of a page can load the cart at once, and then read the same text before it is removed.
      const made = `${storeId} ${text}`
      if (made === this.lastApplied) return
      this.lastApplied = made
      const pages = text.split('\n').flatMap(parsePage)
      const isForStore = (request: unknown) =>
        sameId(parseRequest(request).product.option?.merchant_id, storeId)
      const forOtherStores = pages.flatMap(({ leftAt, requests }) => {
        const others = requests.filter(request => !isForStore(request))
        return others.length ? `${JSON.stringify({ leftAt, requests: others })}\n` : []
      })
      const removal = forOtherStores.length
        ? storage().store(LEFT_CHANGES_KEY, forOtherStores.join(''))
        : storage().remove(LEFT_CHANGES_KEY)
      for (const { requests } of pages) changeCart(cartService, requests.filter(isForStore))
      await removal
    }
    return runInOneTab(LEFT_CHANGES_KEY, make, undefined).catch(() => {})
  }

  /** To call when a shopper signs out: the next shopper must not get these changes. */
  removeAll() {
    inBackground(storage().remove(LEFT_CHANGES_KEY))
  }
}

/** Makes the changes of one page. That page had no cart yet, so its quantities are added to the cart's. */
function changeCart(cartService: CartChanger, requests: unknown[]) {
  // Each request names the whole quantity: after two taps on "+" there is one for 1 and one for 2 bottles. So the last
  // one counts.
  const latest = new Map(
    requests.map(parseRequest).map(change => [String(change.product.option?.option_id), change]),
  )
  for (const { product, quantity } of latest.values()) {
    const before = cartService.cart.getProduct(product)?.quantity ?? 0
    void cartService.addOrRemove(product, quantity && quantity + before)
  }
}

/** Reads the argument of any call that changes the cart. The quantity is 0 for a removal. */
function parseRequest(request: unknown): Required<AddToCartRequest> {
  const { action_name, action_params: params = request } = Object(request)
  if (!params?.product) return { product: Object(params), quantity: 0 }
  const { product, quantity = action_name === 'ADD_OR_REMOVE' ? 0 : 1 } = params
  return { product, quantity: Number(quantity) }
}

/** Reads what a page has left. Merchants' scripts can write there, too, so a broken text counts as nothing. */
function parsePage(line: string): LeftCartChanges[] {
  try {
    const { leftAt, requests }: LeftCartChanges = JSON.parse(line)
    const isFresh = Date.now() - leftAt < EXPIRY_MS
    if (!isFresh || !Array.isArray(requests)) return []
    return [{ leftAt, requests: requests.flatMap(findChanges) }]
  } catch {
    return []
  }
}

/**
 * Returns the changes in a request. Usually the request itself is the change. But a frame's request for the
 * cart names all changes that were waiting in that frame, also those that its earlier requests have named.
 */
function findChanges(request: unknown): unknown[] {
  const { waitingChanges = [request] } = Object(Object(request).action_params)
  return waitingChanges
}
