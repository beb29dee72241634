/*
 * Draws one order of the history from its record alone and leaves out the parts that the record
 * lacks, such as the date or the tracking numbers. Its button hands the whole order to `buyOrder`,
 * which fills the cart and reports what is unavailable.
 */
import type { HistoryOrderRecord } from '../../client/records/order'
import { FixedAriaLabelButton } from '../../pieces/fixed-aria-label-button'
import { SwipeRow } from '../../pieces/swipe-row'
import { ProductTile } from '../../products/product-tile'
import { titleCase } from '../../tools/capitalize'
import { formatMoney } from '../../tools/money'
import { buyOrder } from './buy-again'

const ICONS: Record<string, string> = {
  // In spite of its name, this icon is a shopping bag.
  pick_up: 'fa-shopping-cart',
  scheduled: 'fa-calendar',
  delivery: 'fa-truck',
  shipping: 'fa-package',
}

/** A past order with its products, and the "Buy Again" button. */
export function OrderCard({ order }: { order: HistoryOrderRecord }) {
  const { short_id, type = '', pretty_type, subtotal_amount } = order
  // Undefined for a missing or unlisted type; the card then shows the type in words, without an
  // icon.
  const icon = ICONS[type]
  const trackingNumbers = order.shipping_information?.tracking_numbers ?? []
  // A line may have no product. It gets no tile, but it still counts in the number of items, and
  // `buyOrder` reports it as no longer sold.
  const lines = order.single_product_orders ?? []
  const placedAt = formatDateAndTime(order.created_at)
  return (
    <article class="order-card pm-card">
      <h2>Order Number #{short_id}</h2>
      <p class="order-type">
        {icon && <i class={`fa fa-small ${icon}`} />}
        {titleCase(pretty_type)}
      </p>
      {placedAt && <p class="pm-note">Order Placed: {placedAt}</p>}
      {trackingNumbers.length > 0 && (
        <p class="pm-note">Tracking Number: {trackingNumbers.join(', ')}</p>
      )}
      <SwipeRow>
        {lines.map(
          ({ product }) =>
            product && (
              <div>
                <ProductTile product={product} />
              </div>
            ),
        )}
      </SwipeRow>
      <p class="order-summary">
        <span>
          {lines.length} Item{lines.length > 1 && 's'}
        </span>
        <b>{formatMoney(subtotal_amount)}</b>
      </p>
      {lines.length > 0 && (
        <FixedAriaLabelButton
          class="button-pellmora-outline"
          fixedAriaLabel="add-to-cart"
          icon="fa-cart-plus"
          onClick={() => buyOrder(order)}
        >
          Buy Again
        </FixedAriaLabelButton>
      )}
    </article>
  )
}

/** A date and time in the shopper's time zone, as in "Sep 3, 2010 12:05:08 PM". */
function formatDateAndTime(text?: string): string {
  // A missing text becomes an empty one, which gives an invalid date, just as unreadable text
  // does. Its time is NaN, so the result is empty and the card omits the "Order Placed" line.
  const time = new Date(text ?? '')
  if (Number.isNaN(+time)) return ''
  // The date and the time are formatted separately and joined with a space. One call for both
  // would put a comma between them.
  const day = time.toLocaleDateString('en-US', { dateStyle: 'medium' })
  return `${day} ${time.toLocaleTimeString('en-US')}`
}
