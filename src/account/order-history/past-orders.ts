import { succeeded } from '../../client/api-result'
import { failureText } from '../../client/failure-text'
import { orvix } from '../../client/orvix'
import type { HistoryOrderRecord } from '../../client/records/order'
import { customerStore } from '../../models/customer-store'
import { onShopperChange } from '../../models/on-shopper-change'
import { SkippableScroller } from '../../pieces/skippable-scroller'
import { announceChange } from '../../tools/changes'
import { latestOnly } from '../../tools/latest-only'
import { sameId } from '../../tools/same-id'
import { selectBoughtSize } from './buy-again'

/** What a shopper has ordered at a store. It is nobody else's: when she signs out, it goes. */
export class PastOrders {
  /** Nothing until it is known what is in it. */
  pages?: SkippableScroller<HistoryOrderRecord[], HistoryOrderRecord>
  isSignedOut = false
  /** Why nobody knows whose orders to show, or which. */
  failure?: string
  private shopperId?: string
  private readonly loads = latestOnly()

  constructor(private readonly merchantId: string) {}

  /** Keeps to whoever is signed in. Returns the end of it. */
  follow(): () => void {
    void this.load()
    return onShopperChange(() => {
      // The account may tell later than the backend who she is.
      if (sameId(customerStore().getCustomer()?.id, this.shopperId)) return
      this.pages = undefined
      void this.load()
    })
  }

  /** Begins with the newest. What is there stays until they have come. */
  readonly load = async () => {
    const isLatest = this.loads()
    this.failure = undefined
    try {
      const shopperId = await findShopper()
      if (!isLatest()) return
      this.shopperId = shopperId
      this.isSignedOut = !shopperId
      if (!shopperId) return announceChange()
      const pages = new SkippableScroller(orvix().getOrderHistory(this.merchantId), readOrders)
      await pages.fetchResults()
      if (!isLatest()) return
      if (pages.hasFailed()) this.failure = pages.getReason()
      else this.pages = pages
    } catch (failure) {
      if (isLatest()) this.failure = failureText(failure)
    }
  }

  get newestFirst(): HistoryOrderRecord[] {
    const timeOf = ({ created_at }: HistoryOrderRecord) => Date.parse(created_at ?? '') || 0
    return [...(this.pages?.getResults() ?? [])].sort((a, b) => timeOf(b) - timeOf(a))
  }
}

/** Where no account on the page tells who she is, the backend knows her by her cookies. */
async function findShopper(): Promise<string | undefined> {
  const customer = customerStore().getCustomer()
  if (customer !== undefined) return customer?.id
  const answer = await orvix().currentUser()
  return succeeded(answer) ? answer.data?.customer_user?.id : undefined
}

function readOrders(orders?: HistoryOrderRecord[]) {
  const read = Array.isArray(orders) ? orders : []
  for (const { single_product_orders } of read)
    for (const { product, quantity } of single_product_orders ?? []) {
      if (!product) continue
      selectBoughtSize(product)
      product.history_count = quantity
    }
  return read
}
