import { type ApiResult, succeeded } from '../../../client/api-result'
import { itemPayments } from '../../../client/item-payments'
import { itemsWithoutCart, payments, wineClubs } from '../../../client/operations/without-cart'
import type { OrderItemRecord } from '../../../client/records/item-order'
import { itemSeller } from '../../../models/purchase/item-seller'
import { throughSite } from '../../services/orvix-api'

export const backend = throughSite({ payments, shownAlone: itemsWithoutCart, wineClubs })
const soldAlone = itemPayments(backend.payments)

/**
 * Sells tickets or a gift card here. Some stores answer without a number: then the thing's own has to do,
 * where nobody can look its orders up.
 */
export function sellerFor(merchantId: string, items: OrderItemRecord[], reference?: string) {
  const counter = itemSeller(soldAlone, merchantId, items, reference)
  if (counter.findOrders) return counter
  const place: typeof counter.place = async (wish, buyer) => {
    const answer = await counter.place(wish, buyer)
    const order = { ...answer?.data, id: answer?.data?.id ?? items[0]!.item_id }
    return succeeded(answer) ? { ...answer, data: order } : answer
  }
  return { ...counter, place }
}

/** What the backend has of something; nothing when it refuses, because it has none. Silence fails. */
export async function dataUnlessRefused<Data>(
  pending: Promise<ApiResult<Data>>,
): Promise<Data | undefined> {
  const answer = await pending
  if (!answer) throw new Error('The store did not answer.')
  return answer.data
}
