/*
 * Shows the item that the checkout sells, or a placeholder until it is loaded. If the item's
 * options have quantities, a select for the number of tickets is added. It takes its value from
 * `allAnswers` and reports a choice through `setAnswers`, as a number because the DOM gives text.
 */
import { safeUrl } from '../../tools/safe-url'
import type { CheckoutState } from './checkout-state'

export function ItemCard({ checkoutState }: { checkoutState: CheckoutState }) {
  if (!checkoutState.item) return <div class="checkout-item pm-skeleton" />
  const { title, price, note, image, icon } = checkoutState.item.summary
  // Clubs and gift cards have no quantities, so their cards have no select.
  const { quantities } = checkoutState.options
  return (
    <article class="checkout-item pm-card">
      {image && <img src={safeUrl(image)} alt="" />}
      {icon && <i class={`fa fa-${icon}`} />}
      <p class="pm-item-text">
        <b>{title}</b>{' '}
        {(price || note) && (
          <span translate={false}>
            {price} {note && <span class="pm-note">{note}</span>}
          </span>
        )}
      </p>
      {quantities && (
        <span class="pm-select">
          <select
            class="pm-input"
            aria-label="Tickets"
            value={checkoutState.allAnswers.eventTickets}
            disabled={checkoutState.purchase?.isOrdering}
            onChange={event =>
              checkoutState.setAnswers({ eventTickets: Number(event.currentTarget.value) })
            }
          >
            {quantities.map(quantity => (
              <option value={quantity}>{quantity}</option>
            ))}
          </select>
        </span>
      )}
    </article>
  )
}
