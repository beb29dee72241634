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
 * Sells tickets or a gift card over the page, and answers with the order. Fails without a reason when
 * the shopper gives up. Tickets are found again by their event's `loose_reference`. `isWanted` is asked
 * while the prices are on their way: without a yes nothing opens.
 */
export async function openCheckout(
  merchantId: string,
  items: readonly OrderItemRecord[],
  reference?: string,
  isWanted?: () => Promise<boolean>,
): Promise<SentOrderRecord> {
  const payer = new Payer(merchantId)
  const counter = itemSeller(orvix().payments, merchantId, items, reference)
  const purchase = new Purchase(counter, items, payer.buyer)
  void purchase.preview()
  const stopFollowing = payer.follow()
  // Another tab may have placed the same.
  addEventListener('storage', refresh)
  const isFree = () => !purchase.isPlacing
  if (!isWanted || (await isWanted()))
    await openOrder('Checkout', isFree, close => (
      <PlaceOrder merchantId={merchantId} purchase={purchase} payer={payer} onClose={close} />
    ))
  stopFollowing()
  removeEventListener('storage', refresh)
  // However it was closed: what is bought is bought.
  return purchase.order ?? Promise.reject()
}

/** Shows an order again: tickets, at the door. */
export async function openPastOrder(order: SentOrderRecord): Promise<void> {
  const stopWatching = whenShopperSignsOut(dismissLayersOfScreen)
  const isFree = () => true
  await openOrder(`Order #${shortId(order.id)}`, isFree, close => (
    <PastOrder order={order} onClose={close} />
  ))
  stopWatching()
}

async function openOrder(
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
