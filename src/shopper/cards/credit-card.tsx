/*
 * Draws one payment method with its picture, number and expiry date, followed by controls that
 * depend on `shouldShowSelect`: a select button, or a default switch and a delete button. It keeps
 * no state of its own, so each action goes to the parent through a callback, and the parent must
 * pass changed props for the row to look different. Deleting first asks the shopper for
 * confirmation.
 */
import { messages } from '../../common/message-service'
import { PaymentMethod } from '../../models/payment-method'
import { cardExpiry, cardLine, cardNumber, type StoredCard } from './card-texts'

export interface CreditCardProps {
  card: StoredCard
  /** At the checkout a card is chosen; in the profile it is looked after. */
  shouldShowSelect?: boolean
  /**
   * Has an effect only together with `shouldShowSelect`.
   */
  isCurrentCard?: boolean
  onCardSelected(card: StoredCard): void
  /**
   * Called after the shopper has confirmed, so the parent needn't ask again.
   */
  onRemoveCard?(card: StoredCard): void
  onSetDefaultCard?(card: StoredCard): void
}

/** One of the shopper's ways to pay. */
export function CreditCard(props: CreditCardProps) {
  const { card, shouldShowSelect, isCurrentCard, onCardSelected } = props
  return (
    <article class="single-credit-card pm-card pm-white-background">
      <CardPicture card={card} />
      <p class="pm-item-text">
        <strong translate={false}>{cardNumber(card)}</strong>
        <small>{cardExpiry(card)}</small>
      </p>
      {shouldShowSelect ? (
        <button
          type="button"
          class={`pm-clear-button ${isCurrentCard ? 'is-selected' : 'pm-primary-alt-color'}`}
          aria-pressed={isCurrentCard}
          onClick={() => onCardSelected(card)}
        >
          {isCurrentCard && <i class="fa fa-check fa-small" />}
          {isCurrentCard ? 'Selected' : 'Select'}
        </button>
      ) : (
        <CardCare {...props} />
      )}
    </article>
  )
}

/**
 * The two special types are tested before `image_url`, so they show their icon even if the card
 * has an image.
 */
function CardPicture({ card: { cardType, image_url } }: Pick<CreditCardProps, 'card'>) {
  if (cardType === 'PaymentCredit') return <i class="fa fa-gift pm-primary-alt-color" />
  if (cardType === 'OutOfBand') return <i class="fa fa-receipt pm-primary-alt-color" />
  return image_url ? <img src={image_url} alt="" /> : <i class="fa fa-credit-card" />
}

function CardCare({ card, onRemoveCard, onSetDefaultCard }: CreditCardProps) {
  // The switch is disabled for the default card, so it can't be turned off here. Another card has
  // to be made the default instead.
  const isDefault = Boolean(card.default)
  return (
    <>
      <label class="pm-default">
        Default
        <input
          type="checkbox"
          role="switch"
          class="pm-switch pm-border-primary"
          checked={isDefault}
          aria-checked={isDefault}
          disabled={isDefault || !new PaymentMethod(card).canSetAsDefault()}
          onChange={() => onSetDefaultCard?.(card)}
        />
      </label>
      <div class="card-ways">
        <button
          type="button"
          class="pm-clear-button"
          onClick={async () => {
            // Any falsy answer leaves the card alone.
            if (await isSure(card)) onRemoveCard?.(card)
          }}
        >
          DELETE
        </button>
      </div>
    </>
  )
}

/**
 * Each button's `onTap` returns the answer to the question: false for Cancel, true for Yes.
 */
function isSure(card: StoredCard) {
  return messages().confirm(
    `Are you sure you want to delete this card permanently: ${cardLine(card)}?`,
    'Delete Card',
    'remove-credit-cards-pop-up',
    [
      { text: 'Cancel', type: 'button-stable', onTap: () => false },
      { text: 'Yes', type: 'button-pellmora-alt', onTap: () => true },
    ],
  )
}
