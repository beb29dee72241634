import type { SentOrderRecord } from '../../client/records/item-order'
import { cardExpiryOrMethodName } from '../../models/card-texts'
import { safeUrl } from '../../tools/safe-url'

interface PaymentMethodSummaryProps {
  info: NonNullable<SentOrderRecord['payment_method']>['info']
}

/** One line with the card of a purchase. */
export function PaymentMethodSummary({ info }: PaymentMethodSummaryProps) {
  if (!info?.card_type)
    return <span data-hook="payment-method-summary-missing">Missing Payment Method Info</span>
  const { card_type, image_url, last_4 } = info
  const expiryOrName = cardExpiryOrMethodName({ ...info, cardType: card_type })
  return (
    <>
      {image_url && <img src={safeUrl(image_url)} alt={card_type} />}
      <span translate={false} data-hook="payment-method-summary-present">
        {/* A payment by invoice or from a balance has a name, and no card number. */}
        {last_4 ? (
          <>
            **** <b>{last_4}</b> ({expiryOrName})
          </>
        ) : (
          expiryOrName
        )}
      </span>
    </>
  )
}
