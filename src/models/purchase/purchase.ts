import { type Refusal, succeeded } from '../../client/api-result'
import { failureText } from '../../client/failure-text'
import type { PriceDescriptor } from '../../client/records/order'
import { announceChange } from '../../tools/changes'
import { latestOnly } from '../../tools/latest-only'
import { deepCopy, sameContent } from '../../tools/same-content'
import { PLACEMENT_TEXTS, type PlacementState } from '../placement-texts'
import { ORDER_UNANSWERED_TEXT, OrderOnce, type Outcome } from './order-once'
import type { Buyer, Seller } from './seller'

const CHANGED = 'The price has changed. Please look at it again before you confirm.'

/**
 * One thing that is bought without a cart, from its first price to its order. A screen reads it
 * whenever it is drawn:
 *
 *     const purchase = new Purchase(counter, items, () => ({ id: customer.id, card: card?.token }))
 *     void purchase.preview()
 *     <button disabled={!purchase.canConfirm} onClick={() => purchase.confirm()}>Confirm Purchase</button>
 */
export class Purchase<Wish, Order extends { id: string }> {
  /** Those of the last wish until the new ones are there; none when they can't be had. */
  prices?: PriceDescriptor[]
  isPlacing = false

  #wish: Wish
  /** What `prices` are the prices of. */
  #priced?: Wish
  /** Of which the prices were asked last. */
  #asked?: Wish
  #priceProblem = ''
  #outcome?: Outcome<Order> & { buyerId: string }
  readonly #previews = latestOnly()
  readonly #orders: OrderOnce<Wish, Order>

  constructor(
    private readonly counter: Seller<Wish, Order>,
    wish: Wish,
    /** Asked anew each time: shoppers sign out, and others in. */
    private readonly buyer: () => Buyer | undefined,
  ) {
    this.#wish = deepCopy(wish) as Wish
    this.#orders = new OrderOnce(counter)
  }

  get wish(): Wish {
    return this.#wish
  }

  /** Another quantity, say. What has been confirmed can't be changed any more. */
  change(wish: Wish): Promise<void> {
    if (this.isPlacing || this.order) return Promise.resolve()
    this.#wish = deepCopy(wish) as Wish
    return this.#costsAs(this.#asked) ? Promise.resolve() : this.preview()
  }

  /** Whether the price of that wish is also the price of this one. */
  #costsAs(other: Wish | undefined): boolean {
    const { counter } = this
    const costs = (wish: Wish) => (counter.pricedPart ? counter.pricedPart(wish) : wish)
    return other !== undefined && sameContent(costs(other), costs(this.#wish))
  }

  /** Asks for the prices; also for a "Try again". */
  async preview(): Promise<void> {
    if (!this.isPlacing) await this.#ask()
  }

  async #ask(anew = false): Promise<void> {
    const wish = this.#wish
    this.#asked = wish
    const isLatest = this.#previews()
    const answer = await this.counter.preview(wish, anew).catch((failure: Refusal) => failure)
    if (!isLatest()) return
    const prices = succeeded(answer) ? answer.data?.payment_details?.price_descriptors : undefined
    this.prices = prices
    this.#priced = prices && wish
    this.#priceProblem = prices ? '' : failureText(answer)
  }

  /** Nobody has to pay what she has not seen. */
  get isPriced(): boolean {
    return this.#costsAs(this.#priced)
  }

  /** While it is "unanswered", the button has to say "Order again", and calls `confirm(true)`. */
  get state(): PlacementState {
    if (this.isPlacing) return 'under way'
    const { id } = this.buyer() ?? {}
    return id ? this.#orders.state(id) : 'ready'
  }

  get canConfirm(): boolean {
    if (this.buyer()?.card === undefined || this.order) return false
    const { state } = this
    // An order that may be there already is looked up, whatever there is left to sell.
    const canBeFound = state === 'unanswered' && this.counter.findOrders !== undefined
    return canBeFound || (this.isPriced && (state === 'ready' || state === 'unanswered'))
  }

  /** The order, once it is placed. The next shopper at this device does not see it. */
  get order(): Order | undefined {
    return this.#told?.order
  }

  /** Why there are no prices or no order, or what else she has to know of it. */
  get problem(): string {
    const said = this.#told?.said || (this.order ? '' : this.#priceProblem)
    if (said || this.isPlacing || this.order) return said
    return this.state === 'unanswered' ? ORDER_UNANSWERED_TEXT : PLACEMENT_TEXTS[this.state]
  }

  get #told() {
    return this.#outcome?.buyerId === this.buyer()?.id ? this.#outcome : undefined
  }

  /** `again` only after the shopper's own "Order again". */
  async confirm(again = false): Promise<void> {
    const buyer = this.buyer()
    if (!buyer || !this.canConfirm) return
    this.#outcome = undefined
    this.isPlacing = true
    try {
      const outcome = await this.#orders.place(
        {
          wish: this.#wish,
          buyer,
          isAsShown: this.#isAsShown(buyer),
          isThere: () => this.buyer()?.id === buyer.id,
        },
        again,
      )
      // An order that has turned up matters more than a new price.
      if (outcome.order || outcome.said || !this.#outcome)
        this.#outcome = { ...outcome, buyerId: buyer.id }
    } finally {
      this.isPlacing = false
      setTimeout(announceChange)
    }
  }

  /** A store may have changed its price while she was looking for her glasses. */
  async #isAsShown(buyer: Buyer): Promise<boolean> {
    const shown = this.prices
    await this.#ask(true)
    const isSame = sameContent(shown, this.prices)
    if (!isSame && this.prices)
      this.#outcome = { said: this.counter.priceChangedText ?? CHANGED, buyerId: buyer.id }
    return isSame && this.isPriced && sameContent(buyer, this.buyer())
  }
}
