/*
 * Holds the pieces that the club page and the cards in the club list share: the price mark, the
 * facts and the subscribe button. They draw what they get from the club's record and keep no
 * state.
 */
import type { ClubRecord } from '../../../client/records/club'
import { capitalize } from '../../../tools/capitalize'
import { formatMoney } from '../../../tools/money'
import { IconLine } from '../icon-line'

/** A club's price on its picture. Screen readers skip it, because they read the same price in `ClubFacts`. */
export function LargePrice({ amount }: ClubRecord) {
  // For 25.5 the text is `$25.50`, which splits into `$25` and `50`; the markup puts the point
  // back. An empty text splits into one empty string, so no mark is shown.
  const [dollars, cents] = formatMoney(amount).split('.')
  if (!dollars) return null
  return (
    <p
      class="feature-mark club-price pm-primary-alt-background"
      aria-hidden="true"
      translate={false}
    >
      <b data-hook="image-section-integer">{dollars}</b>
      <span data-hook="image-section-dot-value">.{cents}</span>
    </p>
  )
}

/**
 * `filter(Boolean)` drops an empty price or cycle together with its slash: 25.5 and `month` give
 * `$25.50 /month`, and without a cycle it is `$25.50`.
 */
export function ClubFacts({ cycle, amount }: ClubRecord) {
  return (
    <ul class="feature-facts">
      {cycle && <IconLine icon="redo">{capitalize(cycle)}</IconLine>}
      <IconLine icon="dollar-sign">
        <b>Price:</b>{' '}
        <span translate={false}>{[formatMoney(amount), cycle].filter(Boolean).join(' /')}</span>
      </IconLine>
    </ul>
  )
}

interface SubscribeButtonProps {
  club: ClubRecord
  class: string
  onSubscribe(): void
}

/**
 * For a member this is a paragraph without a handler, so `onSubscribe` can't run twice for a club
 * that is already marked as subscribed.
 */
export function SubscribeButton({ club, class: buttonClass, onSubscribe }: SubscribeButtonProps) {
  return (
    <div class="feature-foot">
      {club.subscribed ? (
        <p
          class="feature-more pm-primary-alt-background pm-unfilled"
          data-hook="club-subscribed-button"
        >
          <i class="fa fa-check" /> Subscribed
        </p>
      ) : (
        <button
          type="button"
          class={buttonClass}
          data-hook="club-subscribe-button"
          onClick={onSubscribe}
        >
          Subscribe Now
        </button>
      )}
    </div>
  )
}
