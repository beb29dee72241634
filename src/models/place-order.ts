import { API_ERROR, type ApiResult, succeeded } from '../client/api-result'
import { type Orvix, orvix } from '../client/orvix'
import type { OrderRecord, PlacedOrderAnswer } from '../client/records/order'
import { sameContent } from '../tools/same-content'
import { singleFlight } from '../tools/single-flight'

/** The shopper's clock and the backend's may differ by this much. */
const CLOCKS_APART = 10 * 60_000

/** Sent, but no answer came: the store may have this order, or not. */
let unanswered: { order: OrderRecord; since: number } | undefined

/**
 * Places an order, but none twice. While one is under way, another call gets its answer. And after
 * a lost connection the shopper tries again without knowing what became of the first order: if it
 * is in the history, that is the answer, and only the next call places another one.
 */
export const placeOrder = singleFlight(
  async (...sent: Parameters<Orvix['placeOrder']>): Promise<ApiResult<PlacedOrderAnswer>> => {
    const arrived = unanswered && (await isInHistory(unanswered.order, unanswered.since))
    unanswered = undefined
    if (arrived) return { result: API_ERROR.invalidTransaction, description: ARRIVED }
    unanswered = { order: sent[2], since: Date.now() }
    const answer = await orvix().placeOrder(...sent)
    unanswered = undefined
    return answer
  },
)

const ARRIVED =
  'The store already has your last order: it is in your order history. Place this one only if you want both.'

async function isInHistory({ products }: OrderRecord, since: number): Promise<boolean> {
  const merchantId = products[0]?.product.merchant_id
  if (!merchantId) return false
  const answer = await orvix().getOrderHistory(merchantId).skip(0).limit(20).on()
  const history = (succeeded(answer) && answer.data) || []
  const lines = products.map(({ product }) => `${product.quantity} ${product.product_id}`).sort()
  return history.some(({ created_at = '', single_product_orders = [] }) => {
    const bought = single_product_orders.map(({ product, quantity }) => `${quantity} ${product.id}`)
    return Date.parse(created_at) > since - CLOCKS_APART && sameContent(bought.sort(), lines)
  })
}
