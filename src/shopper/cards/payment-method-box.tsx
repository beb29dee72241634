import {
  cardExpiryOrMethodName,
  cardNumberOrBalance,
  paymentMethodText,
} from '../../models/card-texts'
import { nonCardIcon, PaymentMethod, type PaymentMethodCopy } from '../../models/payment-method'
import { confirmRemoval } from '../confirm-removal'
import { MakeDefaultSwitch } from '../make-default-switch'
import { SelectButton } from '../select-button'

interface PaymentMethodBoxProps {
  card: PaymentMethodCopy
  /** True at the checkout, where the shopper selects a payment method. False in the profile. */
  shouldShowSelect?: boolean
  isCurrentCard?: boolean
  onCardSelected(card: PaymentMethodCopy): void
  onRemoveCard?(card: PaymentMethodCopy): void
  onSetDefaultCard?(card: PaymentMethodCopy): void
}

/** Shows one of the shopper's payment methods: a credit card, a gift card's balance, or paying by invoice. */
export function PaymentMethodBox(props: PaymentMethodBoxProps) {
  const { card, shouldShowSelect, isCurrentCard, onCardSelected } = props
  return (
    <article class="single-credit-card pm-card pm-white-background">
      <CardPicture card={card} />
      <p class="pm-item-text">
        <strong translate={false}>{cardNumberOrBalance(card)}</strong>
        <small>{cardExpiryOrMethodName(card)}</small>
      </p>
      {shouldShowSelect ? (
        <SelectButton
          name={paymentMethodText(card)}
          isSelected={isCurrentCard}
          onSelect={() => onCardSelected(card)}
        />
      ) : (
        <CardSettings {...props} />
      )}
    </article>
  )
}

function CardPicture({ card }: Pick<PaymentMethodBoxProps, 'card'>) {
  const icon = nonCardIcon(card)
  const { image_url } = card
  if (icon) return <i class={`fa ${icon} pm-primary-alt-color`} />
  return image_url ? <img src={image_url} alt="" /> : <i class="fa fa-credit-card" />
}

/**
 * The settings of a payment method in the profile. Only credit cards can be deleted: paying by invoice is an
 * offer of the store, and a gift card's balance is the shopper's money.
 */
function CardSettings({ card, onRemoveCard, onSetDefaultCard }: PaymentMethodBoxProps) {
  const method = new PaymentMethod(card)
  return (
    <>
      <MakeDefaultSwitch
        isDefault={Boolean(card.default)}
        disabled={!method.canSetAsDefault()}
        onChoose={() => onSetDefaultCard?.(card)}
      />
      {method.isCreditCard() && (
        <div class="card-ways">
          <button
            type="button"
            class="pm-clear-button"
            onClick={async () => {
              if (await confirmDelete(card)) onRemoveCard?.(card)
            }}
          >
            DELETE
          </button>
        </div>
      )}
    </>
  )
}

function confirmDelete(card: PaymentMethodCopy) {
  const question = `Are you sure you want to delete this card permanently: ${paymentMethodText(card)}?`
  return confirmRemoval('Delete Card', question, 'remove-credit-cards-pop-up')
}
