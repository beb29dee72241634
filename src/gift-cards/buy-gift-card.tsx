import { openCheckout } from '../account/item-order/order-popups'
import { signInIfNeeded } from '../account/sign-in-if-needed'
import type { GiftCardRecord } from '../client/records/gift-card'
import type { SentOrderRecord } from '../client/records/item-order'
import { modals } from '../common/modal-service'
import { onPossibleSignOut } from '../models/on-possible-sign-out'
import { dismissLayersOfScreen } from '../pieces/layer'
import type { ModalProps } from '../pieces/modal'
import { GiftCardDetailsScreen, type GiftDetails } from './gift-card-details'
import { giftCardOrderItem } from './gift-card-order-item'

const NO_RECIPIENT = { to: '', email: '', notes: '' }
/** What the shopper has typed for a gift card that isn't paid yet. If they go back to the form, it is there again. */
let recipient = NO_RECIPIENT
onPossibleSignOut(() => {
  recipient = NO_RECIPIENT
})

/**
 * Lets the shopper buy a gift card: they sign in, name the recipient, and get the checkout. If they cancel,
 * the promise is rejected without a reason.
 */
export async function openGiftCardPurchaseCheckout(
  merchantId: string,
  card: GiftCardRecord,
): Promise<SentOrderRecord> {
  if (!(await signInIfNeeded(merchantId))) return Promise.reject()
  // A sign-out closes the dialogs. Otherwise the next shopper could pay for the previous shopper's gift card.
  const stopWatchingSignOut = onPossibleSignOut(dismissLayersOfScreen)
  try {
    const item = giftCardOrderItem(card, await askForDetails(card))
    const order = await openCheckout(merchantId, [item])
    recipient = NO_RECIPIENT
    return order
  } finally {
    stopWatchingSignOut()
  }
}

function askForDetails(card: GiftCardRecord): Promise<GiftDetails> {
  const details = { ...recipient, amount: String(card.min_price ?? '') }
  recipient = details
  return new Promise((resolve, cancel) => {
    const Details = ({ hide }: ModalProps) => (
      <GiftCardDetailsScreen
        card={card}
        details={details}
        onDone={() => {
          resolve(details)
          hide()
        }}
        onClose={hide}
      />
    )
    if (!modals().showModal(Details, 'Payment_GiftCard', cancel)) cancel()
  })
}
