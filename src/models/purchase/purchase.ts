import { type Refusal, succeeded } from '../../client/api-result'
import { failureText } from '../../client/failure-text'
import type { PriceDescriptor } from '../../client/records/order'
import { announceChange } from '../../tools/changes'
import { LatestOnly } from '../../tools/latest-only'
import { deepCopy, sameContent } from '../../tools/same-content'
import { PLACEMENT_TEXTS, type PlacementState } from '../placement-texts'
import { ORDER_UNANSWERED_TEXT, OrderOnce, type Outcome } from './order-once'
import type { Buyer, SalesApi } from './sales-api'

const PRICE_CHANGED = 'The price has changed. Please look at it again before you confirm.'

/**
 * The purchase of a single item without a cart, from its first price to its order. The `selection` is what
 * the shopper has chosen, like the number of tickets. Screens read the purchase whenever they are drawn:
 *
 *     const purchase = new Purchase(salesApi, items, () => ({ id: customer.id, card: card?.token }))
 *     void purchase.preview()
 *     <button disabled={!purchase.canConfirm} onClick={() => purchase.confirm()}>Confirm Purchase</button>
 */
export class Purchase<Selection, Order extends { id: string }> {
  /**
   * The rows of the bill. After a change of the selection the former prices stay until the new ones have
   * loaded. Undefined if they failed to load.
   */
  prices?: PriceDescriptor[]
  isPlacing = false

  #selection: Selection
  /** The selection to which `prices` belong. */
  #pricedSelection?: Selection
  /** The selection whose prices were requested last. */
  #requestedSelection?: Selection
  #priceProblem = ''
  #outcome?: Outcome<Order> & { buyerId: string }
  readonly #previews = new LatestOnly()
  readonly #orders: OrderOnce<Selection, Order>

  constructor(
    private readonly salesApi: SalesApi<Selection, Order>,
    selection: Selection,
    /** Called each time, because another shopper may have signed in. */
    private readonly buyer: () => Buyer | undefined,
  ) {
    this.#selection = deepCopy(selection) as Selection
    this.#orders = new OrderOnce(salesApi)
  }

  get selection(): Selection {
    return this.#selection
  }

  /** Changes the selection, for example to another quantity. After the order this has no effect. */
  change(selection: Selection): Promise<void> {
    if (this.isPlacing || this.order) return Promise.resolve()
    this.#selection = deepCopy(selection) as Selection
    return this.#hasSamePriceAs(this.#requestedSelection) ? Promise.resolve() : this.preview()
  }

  /** Whether the current selection costs the same as the other one. */
  #hasSamePriceAs(other: Selection | undefined): boolean {
    const { salesApi } = this
    const pricedPart = (selection: Selection) =>
      salesApi.pricedPart ? salesApi.pricedPart(selection) : selection
    return other !== undefined && sameContent(pricedPart(other), pricedPart(this.#selection))
  }

  /** Loads the prices, also after the shopper's "Try again". */
  async preview(): Promise<void> {
    if (!this.isPlacing) await this.#loadPrices()
  }

  async #loadPrices(anew = false): Promise<void> {
    const selection = this.#selection
    this.#requestedSelection = selection
    const isLatest = this.#previews.start()
    const answer = await this.salesApi.preview(selection, anew).catch((failure: Refusal) => failure)
    if (!isLatest()) return
    const prices = succeeded(answer) ? answer.data?.payment_details?.price_descriptors : undefined
    this.prices = prices
    this.#pricedSelection = prices && selection
    this.#priceProblem = prices ? '' : failureText(answer)
  }

  /** Whether `prices` belong to the current selection: a shopper never pays a price that was not shown. */
  get isPriced(): boolean {
    return this.#hasSamePriceAs(this.#pricedSelection)
  }

  /** If "unanswered", the button has to say "Order again" and to call `confirm(true)`. */
  get state(): PlacementState {
    if (this.isPlacing) return 'under way'
    const { id } = this.buyer() ?? {}
    return id ? this.#orders.state(id) : 'ready'
  }

  get canConfirm(): boolean {
    if (this.buyer()?.card === undefined || this.order) return false
    const { state } = this
    // An unanswered order can be confirmed even if the item is sold out by now: the tap then looks for that
    // order in the store's list.
    const canBeFound = state === 'unanswered' && this.salesApi.findOrders !== undefined
    return canBeFound || (this.isPriced && (state === 'ready' || state === 'unanswered'))
  }

  /** The order, once it is placed. It is hidden from the next shopper who signs in on this device. */
  get order(): Order | undefined {
    return this.#ownOutcome?.order
  }

  /** Why there are no prices or no order, or a warning about the order. */
  get problem(): string {
    const message = this.#ownOutcome?.message || (this.order ? '' : this.#priceProblem)
    if (message || this.isPlacing || this.order) return message
    return this.state === 'unanswered' ? ORDER_UNANSWERED_TEXT : PLACEMENT_TEXTS[this.state]
  }

  /** The outcome, if the shopper who is signed in now has placed the order. */
  get #ownOutcome() {
    return this.#outcome?.buyerId === this.buyer()?.id ? this.#outcome : undefined
  }

  /**
   * Places the order. `again` is only for a tap on "Order again": then the item is ordered although an
   * earlier order has no answer yet.
   */
  async confirm(again = false): Promise<void> {
    const buyer = this.buyer()
    if (!buyer || !this.canConfirm) return
    this.#outcome = undefined
    this.isPlacing = true
    try {
      const outcome = await this.#orders.place(
        {
          selection: this.#selection,
          buyer,
          isAsShown: this.#checkPrices(buyer),
          isSignedIn: () => this.buyer()?.id === buyer.id,
        },
        again,
      )
      // `#checkPrices` may have reported a new price: an order or its message matters more.
      if (outcome.order || outcome.message || !this.#outcome)
        this.#outcome = { ...outcome, buyerId: buyer.id }
    } finally {
      this.isPlacing = false
      setTimeout(announceChange)
    }
  }

  /** Loads the prices anew, and reports a change: the store may have changed them since they were shown. */
  async #checkPrices(buyer: Buyer): Promise<boolean> {
    const shown = this.prices
    await this.#loadPrices(true)
    const isSame = sameContent(shown, this.prices)
    if (!isSame && this.prices)
      this.#outcome = {
        message: this.salesApi.priceChangedText ?? PRICE_CHANGED,
        buyerId: buyer.id,
      }
    return isSame && this.isPriced && sameContent(buyer, this.buyer())
  }
}
