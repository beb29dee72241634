/*
 * Draws a finished order purely from its record, with no requests and no state of its own; the
 * only action is to close.
 */
import type { SentOrderRecord } from '../../client/records/item-order'
import { BillLines } from '../../pieces/bill-lines'
import { PaymentMethodSummary } from './payment-method-summary'

interface PastOrderProps {
  order: SentOrderRecord
  onClose(): void
}

/** What was ordered, the payment card and the bill. */
export function PastOrder({ order, onClose }: PastOrderProps) {
  // Each part of the record may be missing. Without items there are no lines, without a payment
  // method `PaymentMethodSummary` shows its own replacement text, and without price descriptors
  // the bill gets an empty list.
  const { order_items, payment_method, payment_details } = order
  return (
    <div class="pm-form item-order">
      {order_items?.map(({ number_of_units, description }) => (
        <p data-hook="line-item">
          <span data-hook="line-item-units">{number_of_units} x </span>
          <b data-hook="line-item-description">{description}</b>
        </p>
      ))}
      <p class="payment-method-selector">
        <PaymentMethodSummary info={payment_method?.info} />
      </p>
      <BillLines lines={payment_details?.price_descriptors ?? []} />
      <button type="button" class="button-stable" data-hook="past-order-close" onClick={onClose}>
        Close
      </button>
    </div>
  )
}
