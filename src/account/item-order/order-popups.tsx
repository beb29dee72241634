import type { ComponentChildren } from 'preact'
import { orvix } from '../../client/orvix'
import type { OrderItemRecord, SentOrderRecord } from '../../client/records/item-order'
import { onPossibleSignOut } from '../../models/on-possible-sign-out'
import { createTicketOrGiftCardApi } from '../../models/purchase/item-purchase-api'
import { Purchase } from '../../models/purchase/purchase'
import { dismissLayersOfScreen } from '../../pieces/layer'
import { openPopup } from '../../pieces/popup'
import { shortId } from '../../tools/short-id'
import { redraw } from '../../view/redraw'
import { PastOrder } from './past-order'
import { Payer } from './payer'
import { TicketOrGiftCardForm } from './ticket-or-gift-card-form'

/**
 * Sells tickets or a gift card in a pop-up over the page, and returns the order. Rejects without a reason if
 * the shopper cancels, or if `isWanted` returns false.
 */
export async function openCheckout(
  merchantId: string,
  items: readonly OrderItemRecord[],
  /** A text that is stored with the order. By this text, an event's page finds the shopper's tickets again. */
  reference?: string,
  /** Called while the prices load. If it returns false, the pop-up doesn't open. */
  isWanted?: () => Promise<boolean>,
): Promise<SentOrderRecord> {
  const payer = new Payer(merchantId)
  const purchaseApi = createTicketOrGiftCardApi(orvix().payments, merchantId, items, reference)
  const purchase = new Purchase(purchaseApi, items, payer.getIdAndCard)
  void purchase.loadPrices()
  const stopWatching = payer.watchCustomer()
  // While another tab places the same order, the pop-up's order button is blocked. The tabs note this in the
  // storage.
  addEventListener('storage', redraw)
  const canDismiss = () => !purchase.isOrdering
  if (!isWanted || (await isWanted()))
    await openOrderPopup('Checkout', canDismiss, close => (
      <TicketOrGiftCardForm
        merchantId={merchantId}
        purchase={purchase}
        payer={payer}
        onClose={close}
      />
    ))
  stopWatching()
  removeEventListener('storage', redraw)
  // If there is an order, it doesn't matter how the shopper has closed the pop-up.
  return purchase.order ?? Promise.reject()
}

/** Shows a past order in a pop-up, for example when the shopper has to show tickets at the door. */
export async function openPastOrder(order: SentOrderRecord): Promise<void> {
  const stopWatching = onPossibleSignOut(dismissLayersOfScreen)
  const canDismiss = () => true
  await openOrderPopup(`Order #${shortId(order.id)}`, canDismiss, close => (
    <PastOrder order={order} onClose={close} />
  ))
  stopWatching()
}

/** Opens the pop-up for a new or a past order. Resolves when it is closed. */
async function openOrderPopup(
  title: string,
  canDismiss: () => boolean,
  view: (close: () => void) => ComponentChildren,
) {
  const { classList } = document.body
  classList.add('payments-orders-popup-visible')
  await openPopup({
    title,
    cssClass: 'payments-orders-popup',
    message: answer => view(() => answer()),
    messageHasButtons: true,
    canDismiss,
  })
  classList.remove('payments-orders-popup-visible')
}
