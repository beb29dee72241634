/*
 * Shows the cart's page: its lines, the pick-up or delivery schedule, the figures, the customer
 * and past orders. All state lives in one CartOwner, which the three components read at each
 * rendering and to which, or to its cart, they hand every action. Nothing is mounted or started
 * until the host page calls pageLoaded.
 */
import { Component } from 'preact'
import type { OfferedWindow } from '../../../src/client/records/order'
import { money } from '../../../src/tools/money'
import { mount } from '../../../src/view/refresh'
import { hostPage } from '../pieces/host-page'
import { CartOwner } from './cart/cart-owner'
import { Units } from './cart/shelf'

const owner = new CartOwner()

class OneCart extends Component {
  render() {
    // The buttons below pass owner.signIn, owner.place and owner.placeAgain as bare functions, so
    // these must work without being called on the owner. For a line of 2 units, onMore sends 3,
    // the new total, and not the 1 that is added.
    const { cart, customer, figures, fault, busy } = owner
    // Both order buttons need a bill and at least one window to choose. A billed cart with an
    // empty list of windows leaves them disabled.
    const isReady = owner.isBilled && owner.windows.length > 0
    return (
      <>
        <h1>The cart</h1>
        <ul>
          {cart.getProductsList().map(line => (
            <li key={line.option.option_id}>
              <span class="name">{line.name}</span>
              <Units
                name={line.name}
                units={line.quantity}
                onLess={() => cart.decrementQuantity(line)}
                onMore={() => owner.add({ product: line, quantity: line.quantity + 1 })}
              />
              <span class="price">{money(line.price)}</span>
            </li>
          ))}
          {cart.isCartEmpty() && <li class="soft">Nothing yet. Add a bottle in any window.</li>}
        </ul>
        {fault && (
          <p class="refusal" role="alert">
            {fault}
          </p>
        )}
        <Schedule />
        <dl>
          {figures.map(({ key, title, value }) => (
            <div key={key} data-figure={key}>
              <dt>{title}</dt>
              <dd>{value}</dd>
            </div>
          ))}
        </dl>
        <p class="soft" id="customer">
          {customer ? `${customer.name}, ${customer.phone_number}` : 'Nobody is signed in.'}
        </p>
        {!customer && (
          <button type="button" disabled={busy} onClick={owner.signIn}>
            Sign up as June Marlowe
          </button>
        )}
        <button type="button" disabled={busy || !isReady} onClick={owner.place}>
          Place the order
        </button>
        {owner.isUnanswered && (
          <button type="button" disabled={busy || !isReady} onClick={owner.placeAgain}>
            Order again
          </button>
        )}
        <History />
      </>
    )
  }
}

/**
 * The options are drawn from windows in the same order and with nothing added, so selectedIndex is
 * also the index in that array. An extra option, such as a prompt at the top, would shift every
 * choice by one.
 */
function Schedule() {
  // Here "window" is the chosen delivery or pick-up window and hides the browser's global. Inside
  // the map below, the same name means the window being listed.
  const { cart, windows, window, busy } = owner
  return (
    <fieldset disabled={busy}>
      {(['pick_up', 'delivery'] as const).map(type => (
        <label key={type}>
          <input
            type="radio"
            name="offer"
            checked={cart.offer_type === type}
            onChange={() => owner.offer(type)}
          />
          {type === 'pick_up' ? 'Pick-up' : 'Delivery'}
        </label>
      ))}
      <select
        aria-label="When"
        value={startOf(window)}
        onChange={event => owner.choose(windows[event.currentTarget.selectedIndex])}
      >
        {windows.map(window => (
          <option key={startOf(window)} value={startOf(window)}>
            {whenText(window)}
          </option>
        ))}
      </select>
    </fieldset>
  )
}

/**
 * An order without single_product_orders is listed with its heading alone, because the default is
 * an empty array.
 */
function History() {
  return (
    <ol class="history">
      {owner.history.map(({ short_id, pretty_type, single_product_orders = [] }) => (
        <li key={short_id}>
          <b>Order {short_id}</b>, {pretty_type}
          {single_product_orders.map(({ product, quantity, price }) => (
            <div key={product.id}>
              {quantity} × {product.name}, {money(price)}
            </div>
          ))}
        </li>
      ))}
    </ol>
  )
}

/**
 * An offered window is either an object with a start or a plain value, which then stands for
 * itself. With no window chosen the result is undefined. The select and its options both use this,
 * so their values match.
 */
const startOf = (window?: OfferedWindow) => (typeof window === 'object' ? window.start : window)

/**
 * No timeZone is given, so both formatters use the time zone of the browser that shows the page.
 */
const day = new Intl.DateTimeFormat('en-US', { weekday: 'short', month: 'short', day: 'numeric' })
const hour = new Intl.DateTimeFormat('en-US', { hour: 'numeric' })

/** Windows are on the store's own clock, like this page. */
function whenText(window?: OfferedWindow): string {
  // Covers a missing window as well as one given as a plain value, since neither has a start and
  // an end to format.
  if (typeof window !== 'object') return 'As soon as possible'
  const start = new Date(window.start)
  // The day is taken from the start only. A window from 16:00 to 18:00 ends in a range like "4 – 6
  // PM".
  return `${day.format(start)}, ${hour.formatRange(start, new Date(window.end))}`
}

hostPage.pellmoraWidget.pageLoaded = () => {
  // The page is mounted before the owner starts, so the components must be able to render a
  // CartOwner that has loaded nothing yet.
  mount(OneCart, document.body)
  owner.start()
}
