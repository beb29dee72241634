import { succeeded } from '../client/api-result'
import { orvix } from '../client/orvix'
import type { HistoryOrderRecord } from '../client/records/order'
import { withTimeout } from '../tools/with-timeout'

/** An order waits for the history, so the history may not take long. */
const HISTORY_WITHIN = 4_000

/** The newest first; nothing when the store does not say, which is not the same as no orders. */
export async function newestOrders(
  merchantId: string,
  count: number,
): Promise<HistoryOrderRecord[] | undefined> {
  const history = orvix().getOrderHistory(merchantId).skip(0).limit(count)
  const answer = await withTimeout(HISTORY_WITHIN, history.on())
  return succeeded(answer) && Array.isArray(answer?.data) ? answer.data : undefined
}
