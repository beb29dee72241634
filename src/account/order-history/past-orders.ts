import { succeeded } from '../../client/api-result'
import { failureText } from '../../client/failure-text'
import { orvix } from '../../client/orvix'
import type { HistoryOrderRecord } from '../../client/records/order'
import { customerStore } from '../../models/customer-store'
import { onShopperChange } from '../../models/on-shopper-change'
import { RefreshableList } from '../../pieces/refreshable-list'
import { announceChange } from '../../tools/changes'
import { LatestOnly } from '../../tools/latest-only'
import { sameId } from '../../tools/same-id'
import { selectBoughtOption } from './buy-again'

/** The shopper's past orders at a store. They disappear when the shopper signs out. */
export class PastOrders {
  /** The orders that have loaded so far. Undefined until the first page of orders has loaded. */
  orders?: RefreshableList<HistoryOrderRecord[], HistoryOrderRecord>
  isSignedOut = false
  /** Why the shopper or the orders could not be loaded. */
  failure?: string
  isLoading = false
  private shopperId?: string
  private readonly latestRequest = new LatestOnly()

  constructor(private readonly merchantId: string) {}

  /**
   * Loads the orders, and again whenever another shopper signs in. Returns a function that stops watching for
   * sign-ins.
   */
  loadNowAndAfterSignIns(): () => void {
    void this.load()
    return onShopperChange(() => {
      // If the shopper is still the same, their orders stay on the screen.
      if (sameId(customerStore().getCustomer()?.id, this.shopperId)) return
      void this.load()
    })
  }

  /**
   * Loads the newest orders again, and keeps the old ones until then. But "no orders" disappears at once: a shopper who
   * has just ordered might order again.
   */
  readonly reload = () => (this.orders?.hasResults() ? this.orders.refresh() : this.load())

  /** Loads the orders. Until then, none show. */
  readonly load = async () => {
    const isLatest = this.latestRequest.start()
    this.isLoading = true
    this.orders = undefined
    this.failure = undefined
    try {
      const shopperId = await findShopperId()
      if (!isLatest()) return
      this.shopperId = shopperId
      this.isSignedOut = !shopperId
      if (!shopperId) return announceChange()
      const orders = new RefreshableList(
        orvix().getOrderHistory(this.merchantId),
        markBoughtOptions,
      )
      await orders.fetchResults()
      if (!isLatest()) return
      if (orders.hasFailed()) this.failure = orders.getFailureText()
      else this.orders = orders
    } catch (failure) {
      if (isLatest()) this.failure = failureText(failure)
    } finally {
      if (isLatest()) this.isLoading = false
    }
  }

  get ordersNewestFirst(): HistoryOrderRecord[] {
    const getOrderTime = ({ created_at }: HistoryOrderRecord) => Date.parse(created_at ?? '') || 0
    return [...(this.orders?.getResults() ?? [])].sort((a, b) => getOrderTime(b) - getOrderTime(a))
  }
}

/**
 * Returns the id of the shopper who is signed in. If no other window has told this page yet, asks the
 * backend.
 */
async function findShopperId(): Promise<string | undefined> {
  const customer = customerStore().getCustomer()
  if (customer !== undefined) return customer?.id
  const answer = await orvix().currentUser()
  return succeeded(answer) ? answer.data?.customer_user?.id : undefined
}

/** Writes into each product of the orders the option and the quantity that were bought. */
function markBoughtOptions(orders?: HistoryOrderRecord[]) {
  const records = Array.isArray(orders) ? orders : []
  for (const { single_product_orders } of records)
    for (const { product, quantity } of single_product_orders ?? []) {
      if (!product) continue
      selectBoughtOption(product)
      product.history_count = quantity
    }
  return records
}
