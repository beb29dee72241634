import type { ComponentChildren } from 'preact'
import { orvix } from '../../client/orvix'
import type { OrderItemRecord, SentOrderRecord } from '../../client/records/item-order'
import { itemSeller } from '../../models/purchase/item-seller'
import { Purchase } from '../../models/purchase/purchase'
import { whenShopperSignsOut } from '../../models/when-shopper-signs-out'
import { dismissLayersOfScreen } from '../../pieces/layer'
import { openPopup } from '../../pieces/popup'
import { shortId } from '../../tools/short-id'
import { refresh } from '../../view/refresh'
import { PastOrder } from './past-order'
import { Payer } from './payer'
import { PlaceOrder } from './place-order'

/**
 * Sells tickets or a gift card in a pop-up over the page, and answers the order. Rejects without a reason
 * if the shopper cancels. `reference` is the `loose_reference` of the event, by which its tickets are found
 * again. `isWanted` is called while the prices load: the pop-up opens only if it answers yes.
 */
export async function openCheckout(
  merchantId: string,
  items: readonly OrderItemRecord[],
  reference?: string,
  isWanted?: () => Promise<boolean>,
): Promise<SentOrderRecord> {
  const payer = new Payer(merchantId)
  const seller = itemSeller(orvix().payments, merchantId, items, reference)
  const purchase = new Purchase(seller, items, payer.buyer)
  void purchase.preview()
  const stopWatching = payer.watchCustomer()
  // Another tab may be placing the same order, and writes its state into storage.
  addEventListener('storage', refresh)
  const mayClose = () => !purchase.isPlacing
  if (!isWanted || (await isWanted()))
    await openOrderPopup('Checkout', mayClose, close => (
      <PlaceOrder merchantId={merchantId} purchase={purchase} payer={payer} onClose={close} />
    ))
  stopWatching()
  removeEventListener('storage', refresh)
  // The shopper may close the pop-up in any way after the order was placed.
  return purchase.order ?? Promise.reject()
}

/** Shows a past order, like the tickets at the door of an event. */
export async function openPastOrder(order: SentOrderRecord): Promise<void> {
  const stopWatching = whenShopperSignsOut(dismissLayersOfScreen)
  const mayClose = () => true
  await openOrderPopup(`Order #${shortId(order.id)}`, mayClose, close => (
    <PastOrder order={order} onClose={close} />
  ))
  stopWatching()
}

async function openOrderPopup(
  title: string,
  mayClose: () => boolean,
  view: (close: () => void) => ComponentChildren,
) {
  const { classList } = document.body
  classList.add('payments-orders-popup-visible')
  await openPopup({
    title,
    css: 'payments-orders-popup',
    message: answer => view(() => answer()),
    mayClose,
  })
  classList.remove('payments-orders-popup-visible')
}
