import { type ApiResult, succeeded } from '../../../client/api-result'
import { itemPayments } from '../../../client/item-payments'
import { itemsWithoutCart, payments, wineClubs } from '../../../client/operations/without-cart'
import type { OrderItemRecord } from '../../../client/records/item-order'
import { itemSeller } from '../../../models/purchase/item-seller'
import { throughSite } from '../../services/orvix-api'

export const backend = throughSite({ payments, itemsWithoutCart, wineClubs })
const paymentCalls = itemPayments(backend.payments)

/**
 * The seller for tickets or a gift card. Some stores confirm an order without its id. If the seller can't
 * look up orders either, the order gets the item's id.
 */
export function sellerFor(merchantId: string, items: OrderItemRecord[], reference?: string) {
  const seller = itemSeller(paymentCalls, merchantId, items, reference)
  if (seller.findOrders) return seller
  const place: typeof seller.place = async (selection, buyer) => {
    const answer = await seller.place(selection, buyer)
    const order = { ...answer?.data, id: answer?.data?.id ?? items[0]!.item_id }
    return succeeded(answer) ? { ...answer, data: order } : answer
  }
  return { ...seller, place }
}

/**
 * The answer's data, or undefined if the backend refuses because it doesn't have the item. Fails without an
 * answer.
 */
export async function dataUnlessRefused<Data>(
  pending: Promise<ApiResult<Data>>,
): Promise<Data | undefined> {
  const answer = await pending
  if (!answer) throw new Error('The store did not answer.')
  return answer.data
}
