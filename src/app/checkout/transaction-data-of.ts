/*
 * Turns a confirmed order into the nested record for the merchant's page, without changing the
 * order. Amounts and ids of the order come from the backend's answer, the lines and the promo code
 * from the confirmation. The shopper's details have two sources: name, address and phone come from
 * the answer's `user`, email and id from `customer`.
 */
import type { TransactionSuccessData } from '../../bridge/cart-calls'
import type { ConfirmedOrder } from './checkout-flow'

/** The data of a placed order that the merchant's page gets. */
export function transactionDataOf({
  backendAnswer,
  lines,
  promoCode,
  customer,
}: ConfirmedOrder): TransactionSuccessData {
  // `user` may be absent: then `name` is undefined, while address and phone become empty strings.
  const { order, user } = backendAnswer
  return {
    cartContent: lines,
    customer: {
      name: user?.name,
      address: user?.delivery_address?.full_address ?? '',
      deliveryNote: order.order_note,
      phone: user?.phone ?? '',
      email: customer.email,
      id: customer.id,
    },
    transactionData: {
      transactionId: order.transaction_id,
      promoCode,
      discountAmount: order.discount_amount,
      subtotalAmount: order.subtotal_amount,
      originalSubtotalAmount: order.original_subtotal_amount,
      storeCreditEarned: order.store_credit_earned,
      storeCreditUsed: order.store_credit_used,
      taxAmount: order.tax_amount,
      tipAmount: order.tip_amount,
      totalAmount: order.total_amount,
      orderId: order.id,
      type: order.type,
    },
  }
}
