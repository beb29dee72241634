import { type ApiResult, succeeded } from '../../../client/api-result'
import { giftCardsAndEvents, payments, wineClubs } from '../../../client/operations/without-cart'
import type { OrderItemRecord } from '../../../client/records/item-order'
import { createTicketAndGiftCardCalls } from '../../../client/ticket-and-gift-card-calls'
import { createTicketOrGiftCardApi } from '../../../models/purchase/item-purchase-api'
import { createBackendCalls } from '../../services/backend-api'

export const backend = createBackendCalls({ payments, giftCardsAndEvents, wineClubs })
const ticketAndGiftCardCalls = createTicketAndGiftCardCalls(backend.payments)

/** For tickets, `reference` is the event's `loose_reference`. It finds the shopper's earlier orders. */
export function createPurchaseApi(
  merchantId: string,
  items: OrderItemRecord[],
  reference?: string,
) {
  const purchaseApi = createTicketOrGiftCardApi(
    ticketAndGiftCardCalls,
    merchantId,
    items,
    reference,
  )
  if (purchaseApi.findPlacedOrders) return purchaseApi
  // Some stores confirm an order without sending its id. The checkout would then believe that the store hasn't
  // answered. So the order gets the item's id.
  const placeOrder: typeof purchaseApi.placeOrder = async (selection, buyer) => {
    const answer = await purchaseApi.placeOrder(selection, buyer)
    const order = { ...answer?.data, id: answer?.data?.id ?? items[0]!.item_id }
    return succeeded(answer) ? { ...answer, data: order } : answer
  }
  return { ...purchaseApi, placeOrder }
}

/**
 * Returns the answer's data, or undefined if the backend refuses the request. The checkout then says that the
 * item doesn't exist. Throws an error if the backend doesn't answer.
 */
export async function dataUnlessRefused<Data>(
  pending: Promise<ApiResult<Data>>,
): Promise<Data | undefined> {
  const answer = await pending
  if (!answer) throw new Error('The store did not answer.')
  return answer.data
}
