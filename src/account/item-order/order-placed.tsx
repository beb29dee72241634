import type { SentOrderRecord } from '../../client/records/item-order'
import { Alert } from '../../pieces/alert'
import { recoverFocus } from '../../pieces/recover-focus'
import { shortId } from '../../tools/short-id'

interface OrderPlacedProps {
  order: SentOrderRecord
  /** A problem that the shopper should know of, although the order was placed. */
  warning?: string
  onClose(): void
}

export function OrderPlaced({ order, warning, onClose }: OrderPlacedProps) {
  return (
    <div class="pm-form item-order order-succeeded" data-hook="order-succeeded">
      <i class="fa fa-check-circle" />
      <h3>You are all set</h3>
      <p role="status">
        Order <b translate={false}>#{shortId(order.id)}</b> has been placed. A receipt was sent to
        your email.
      </p>
      {warning && <Alert>{warning}</Alert>}
      <button
        type="button"
        class="pm-btn"
        data-hook="place-order-ok"
        // Takes the focus, because the button that had the focus is gone.
        ref={recoverFocus}
        onClick={onClose}
      >
        OK
      </button>
    </div>
  )
}
