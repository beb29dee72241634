/*
 * Takes a shopper through a whole purchase with the backend client, and lists the client's
 * requests beside it. `OrderWalkthrough` keeps its state in plain fields; its handlers call the
 * client, write the answers into these fields, and the page is redrawn when a handler ends. Each
 * step opens the next: a signed-in customer can fill the cart, a filled cart can be priced, and
 * only a priced cart can be ordered. `RequestLog` shares nothing with the walkthrough but the
 * client, whose send function it wraps.
 */
import { Component } from 'preact'
import type { BackendClient as Client } from '../../src/client/orvix'
import type { CustomerRecord } from '../../src/client/records/customer'
import type {
  HistoryOrderRecord,
  OrderRecord,
  PriceDescriptor,
} from '../../src/client/records/order'
import { type ProductRecord, productOf } from '../../src/client/records/product'
import type { FailedRequest, RequestSettings } from '../../src/client/send-request'
import { formatMoney } from '../../src/tools/money'
import { mount, redraw } from '../../src/view/redraw'
import { HOME_ADDRESS, SHOPPER_JUNE } from '../shoppers'
import { createButtonHandler } from './pieces/button-handler'

/** The page loads the backend client with the script `orvix.js`. */
const client = globalThis.Orvix as Client
const STORE_ID = '64b0c7d1e2f3a4b5c6d7e801'
/**
 * Both the limit of a search and the test for a further page use this number, so they have to
 * change together.
 */
const PAGE_SIZE = 6

/**
 * There is one line for each product, with a quantity of at least 1. The option isn't stored,
 * because the first option of the product is used throughout.
 */
interface CartLine {
  product: ProductRecord
  quantity: number
}

/**
 * Puts its own function in place of the client's `_performAjaxCall` before the first render. The
 * wrapper stays on the client for as long as the page lives, so one mount per page is assumed.
 */
class RequestLog extends Component {
  loggedRequests: { request: RequestSettings; outcome: string }[] = []

  override componentWillMount() {
    // The function is called below without its object, so it must not depend on `this`.
    const send = client._performAjaxCall
    client._performAjaxCall = request => {
      const entry = { request, outcome: '…' }
      // The entry is listed before the request is sent and changed in place later, so it shows `…`
      // until the outcome is known.
      this.loggedRequests.unshift(entry)
      const pending = send(request)
      pending.then(
        answer => {
          // A request can succeed and still carry a `result` other than 0, so the number is shown
          // rather than a plain success.
          entry.outcome = `result ${(answer as { result: number }).result}`
          redraw()
        },
        (failure: FailedRequest) => {
          // A failure without a status text falls back to its number, such as `status 503`.
          entry.outcome = failure.statusText || `status ${failure.status}`
          redraw()
        },
      )
      // The caller gets the original promise, not the one from `then`, so a failure still reaches
      // the caller although the log has handled it for itself.
      return pending
    }
  }

  /**
   * New entries go to the front, so keys count from the end: of three entries the newest has key 3
   * and the oldest key 1. When a fourth arrives, the others keep their keys and their list items.
   */
  render() {
    return (
      <aside class="requests" aria-label="Requests">
        <h2>Requests</h2>
        <ol>
          {this.loggedRequests.map(({ request, outcome }, index) => (
            <li key={this.loggedRequests.length - index}>
              <b>{request.type}</b> {request.url.split('/api/v1/')[1]} <b>{outcome}</b>
            </li>
          ))}
        </ol>
      </aside>
    )
  }
}

/** Goes from the sign-up to the order history only by calls of the backend client. */
class OrderWalkthrough extends Component {
  /**
   * `createButtonHandler` writes `busy` and `errorText` from outside, so both must stay public and
   * keep these names.
   */
  busy = false
  errorText = ''
  customer?: CustomerRecord
  /**
   * The time in milliseconds gives each page load a new address, so signing up can be repeated
   * without meeting an earlier account.
   */
  email = `june.${Date.now()}@shopper.example`
  wines: ProductRecord[] = []
  /**
   * Kept for all pages of the list, which differ only in `skip`. The fixed order by name is what
   * makes skipping by a count meaningful.
   */
  wineSearch = client.merchants
    .search(STORE_ID, { views: ['wine'] })
    .limit(PAGE_SIZE)
    .order('name ASC')
  /**
   * Starts as true, since otherwise the button for the first search would be disabled.
   */
  hasMore = true
  cart: CartLine[] = []
  priceLines: PriceDescriptor[] = []
  placedOrderId = ''
  history: HistoryOrderRecord[] = []

  /**
   * Signs up, out and in again, so that the sign-in by email is exercised as well. `customer` is
   * set only at the end, so a failure at an earlier step leaves the cart buttons disabled.
   */
  signUp = createButtonHandler(this, async () => {
    const signedUp = await client.signUp(
      this.email,
      SHOPPER_JUNE.name,
      SHOPPER_JUNE.phone_number,
      HOME_ADDRESS,
      SHOPPER_JUNE.date_of_birth,
      SHOPPER_JUNE.password,
      SHOPPER_JUNE.password_confirmation,
      STORE_ID,
    )
    // A refusal can come as a normal answer with another `result`. Throwing it lets the button
    // handler turn it into `errorText`, as with a failed request.
    if (signedUp.result !== 0) throw signedUp
    await client.signOut()
    const signedIn = await client.signIn.with.emailPass(this.email, SHOPPER_JUNE.password)
    if (signedIn.result !== 0) throw signedIn
    this.customer = signedIn.data?.customer_user
  })

  loadNextPage = createButtonHandler(this, async () => {
    // The number of wines loaded so far is the offset: 0 for the first search, then 6 after one
    // full page.
    const answer = await this.wineSearch.skip(this.wines.length).on()
    if (answer.result !== 0) throw answer
    const page = answer.data?.products ?? []
    this.wines.push(...page.map(productOf))
    // A page that isn't full is the last one. If there are exactly 12 wines, the second page is
    // full too, and only an empty third one disables the button.
    this.hasMore = page.length === PAGE_SIZE
  })

  createAddToCartHandler = (product: ProductRecord) =>
    createButtonHandler(this, async () => {
      // Compares objects, not ids. This works because `wines` is only ever added to, so a wine
      // keeps its record while the page is open.
      const line = this.cart.find(line => line.product === product)
      if (line) line.quantity++
      else this.cart.push({ product, quantity: 1 })
      // The request carries the whole cart with its new quantities: adding one wine twice gives a
      // single line with quantity 2.
      const content = this.cart.map(({ product, quantity }) => ({
        product_id: product.id,
        option_id: firstOptionOf(product).option_id,
        quantity,
        product_modifiers: [],
      }))
      const last = content.at(-1)!
      const action = { ...last, action: 'addProduct' as const }
      const answer = await client.cartSync.update(STORE_ID, [action], content)
      if (answer.result !== 0) throw answer
      // The totals belong to the cart before this change. Emptying them disables the order button
      // until new totals are loaded.
      this.priceLines = []
    })

  /**
   * Prices the same record that `placeOrder` sends later, so both speak of the same lines and
   * quantities.
   */
  loadTotals = createButtonHandler(this, async () => {
    const answer = await client.getTotal({}, this.createOrderRecord())
    if (answer.result !== 0) throw answer
    this.priceLines = answer.data?.price_descriptors ?? []
  })

  /**
   * Saves a card first, because the order needs its token as the payment method. The customer must
   * be known here: the buttons allow no cart without one, and no order without a priced cart.
   */
  placeOrder = createButtonHandler(this, async () => {
    const { id } = this.customer!
    const card = await client.addCreditCard('visa-4242-12-2031')
    if (card.result !== 0) throw card
    const customer = {
      id,
      phone_number: SHOPPER_JUNE.phone_number,
      payment_method: { token: card.data!.new_card.token },
    }
    const answer = await client.placeOrder(id, customer, this.createOrderRecord())
    if (answer.result !== 0) throw answer
    this.placedOrderId = answer.data!.order.id
    // Emptied only after the order has succeeded; a failure above leaves the cart and its totals
    // in place for another try.
    this.cart = []
    this.priceLines = []
    const past = await client.getOrderHistory(STORE_ID).limit(5).skip(0).on()
    // The order is already placed by now, so an answer without data merely shows an empty history.
    this.history = past.data ?? []
  })

  /**
   * Builds the order from the cart as it is at the moment of the call. The price stays that of one
   * bottle: two bottles at 24 give `price: 24, quantity: 2`. A missing price becomes 0.
   */
  createOrderRecord(): OrderRecord {
    return {
      offer_type: 'pick_up',
      products: this.cart.map(({ product, quantity }) => {
        const { option_id, price = 0 } = firstOptionOf(product)
        const line = { product_id: product.id, option_id, merchant_id: STORE_ID, price, quantity }
        return { product: { ...line, product_modifiers: [] } }
      }),
    }
  }

  render() {
    const { busy, customer, cart } = this
    // Counts bottles, not lines: lines with 2 and 1 give 3. A sum of 0 disables the totals.
    const bottles = cart.reduce((sum, line) => sum + line.quantity, 0)
    return (
      <>
        <div>
          <h1>From sign-up to the order history</h1>
          {this.errorText && (
            <p class="fault" role="alert">
              {this.errorText}
            </p>
          )}
          <section class="step">
            <h2>1. The shopper</h2>
            <p class="note">
              {customer ? `Signed in as ${customer.email}` : 'Nobody is signed in.'}
            </p>
            <button type="button" class="site" disabled={busy || !!customer} onClick={this.signUp}>
              Sign up and in
            </button>
          </section>
          <section class="step">
            <h2>2. The wines</h2>
            <p class="note">In alphabetical order, {PAGE_SIZE} a page.</p>
            <ul class="wines">
              {this.wines.map(product => (
                <li key={product.id}>
                  <img src={product.images?.primary?.medium} alt="" />
                  {product.name}
                  <span class="price">{formatMoney(firstOptionOf(product).price)}</span>
                  <button
                    type="button"
                    class="site quiet"
                    disabled={busy || !customer || !canBeBought(product)}
                    onClick={this.createAddToCartHandler(product)}
                  >
                    {canBeBought(product) ? 'Add' : 'Sold out'}
                  </button>
                </li>
              ))}
            </ul>
            <button
              type="button"
              class="site"
              disabled={busy || !this.hasMore}
              onClick={this.loadNextPage}
            >
              {this.wines.length ? 'Next page' : 'Search'}
            </button>
          </section>
          <section class="step">
            <h2>3. The cart</h2>
            <p class="note">{bottles ? `${bottles} in the cart, for pick-up.` : 'It is empty.'}</p>
            <dl class="figures">
              {this.priceLines.map(({ key, title, value }) => (
                <>
                  <dt>{title}</dt>
                  <dd data-figure={key}>{value}</dd>
                </>
              ))}
            </dl>
            <button
              type="button"
              class="site"
              disabled={busy || !bottles}
              onClick={this.loadTotals}
            >
              Totals
            </button>{' '}
            <button
              type="button"
              class="site"
              disabled={busy || !this.priceLines.length}
              onClick={this.placeOrder}
            >
              Place the order
            </button>
          </section>
          <section class="step">
            <h2>4. The history</h2>
            {this.placedOrderId && (
              <p class="note">Order {this.placedOrderId.slice(0, 8)} was placed.</p>
            )}
            <ul>
              {this.history.map(order => (
                <li key={order.short_id} class="past">
                  {order.short_id}:{' '}
                  {order.single_product_orders
                    ?.map(({ product, quantity }) => `${quantity} × ${product.name}`)
                    .join(', ')}
                </li>
              ))}
            </ul>
          </section>
        </div>
        <RequestLog />
      </>
    )
  }
}

/**
 * Each product must have at least one merchant with at least one option. Without them this throws,
 * and as `render` calls it for each wine, the page would not be drawn.
 */
const firstOptionOf = (product: ProductRecord) => product.merchants![0]!.product_options![0]!

/**
 * A missing price or stock counts like 0, so a wine priced 24 without a `quantity` reads "Sold
 * out".
 */
function canBeBought(product: ProductRecord) {
  const { price, quantity } = firstOptionOf(product)
  return !!price && !!quantity
}

mount(OrderWalkthrough, document.querySelector('#orders')!)
