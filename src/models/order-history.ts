import { succeeded } from '../client/api-result'
import { orvix } from '../client/orvix'
import type { HistoryOrderRecord } from '../client/records/order'
import { waitAtMost } from '../tools/wait-at-most'

/** Timeout in ms. It is short, because an order is sent only after the order history has loaded. */
const HISTORY_TIMEOUT_MS = 4_000

/** Loads the shopper's last orders at a store, the newest first. Resolves to undefined if that fails. */
export async function loadNewestOrders(
  merchantId: string,
  count: number,
): Promise<HistoryOrderRecord[] | undefined> {
  const history = orvix().getOrderHistory(merchantId).skip(0).limit(count)
  const answer = await waitAtMost(HISTORY_TIMEOUT_MS, history.on())
  return succeeded(answer) && Array.isArray(answer?.data) ? answer.data : undefined
}
