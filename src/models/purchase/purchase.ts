import { type CallFailure, succeeded } from '../../client/api-result'
import { failureText } from '../../client/failure-text'
import type { PriceDescriptor } from '../../client/records/order'
import { announceChange } from '../../tools/changes'
import { LatestOnly } from '../../tools/latest-only'
import { deepCopy, sameContent } from '../../tools/same-content'
import { LAST_ORDER_TEXTS, type LastOrderState } from '../last-order-texts'
import { ItemPlacement, ORDER_UNANSWERED_TEXT, type Outcome } from './item-placement'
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
  #lastRequestedSelection?: Selection
  #priceProblem = ''
  #outcome?: Outcome<Order> & { buyerId: string }
  readonly #priceRequests = new LatestOnly()
  readonly #placement: ItemPlacement<Selection, Order>

  constructor(
    private readonly salesApi: SalesApi<Selection, Order>,
    selection: Selection,
    /** Called each time, because another shopper may have signed in. */
    private readonly buyer: () => Buyer | undefined,
  ) {
    this.#selection = deepCopy(selection) as Selection
    this.#placement = new ItemPlacement(salesApi)
  }

  get selection(): Selection {
    return this.#selection
  }

  /** Changes the selection, for example to another quantity. After the order this has no effect. */
  changeSelection(selection: Selection): Promise<void> {
    if (this.isPlacing || this.order) return Promise.resolve()
    this.#selection = deepCopy(selection) as Selection
    return this.#hasSamePriceAs(this.#lastRequestedSelection)
      ? Promise.resolve()
      : this.loadPrices()
  }

  /** Whether the current selection costs the same as the other one. */
  #hasSamePriceAs(other: Selection | undefined): boolean {
    const { salesApi } = this
    const getPriceFactors = (selection: Selection) =>
      salesApi.getPriceFactors ? salesApi.getPriceFactors(selection) : selection
    return (
      other !== undefined && sameContent(getPriceFactors(other), getPriceFactors(this.#selection))
    )
  }

  /** Loads the prices, also after the shopper's "Try again". */
  async loadPrices(): Promise<void> {
    if (!this.isPlacing) await this.#requestPrices()
  }

  async #requestPrices(anew = false): Promise<void> {
    const selection = this.#selection
    this.#lastRequestedSelection = selection
    const isLatest = this.#priceRequests.start()
    const answer = await this.salesApi
      .loadPrices(selection, anew)
      .catch((failure: CallFailure) => failure)
    if (!isLatest()) return
    const prices = succeeded(answer) ? answer.data?.payment_details?.price_descriptors : undefined
    this.prices = prices
    this.#pricedSelection = prices && selection
    this.#priceProblem = prices ? '' : failureText(answer)
  }

  /** Whether `prices` belong to the current selection: a shopper never pays a price that was not shown. */
  get hasCurrentPrices(): boolean {
    return this.#hasSamePriceAs(this.#pricedSelection)
  }

  /** If "unanswered", the button has to say "Order again" and to call `confirm(true)`. */
  get state(): LastOrderState {
    if (this.isPlacing) return 'under way'
    const { id } = this.buyer() ?? {}
    return id ? this.#placement.state(id) : 'ready'
  }

  get canConfirm(): boolean {
    if (this.buyer()?.card === undefined || this.order) return false
    const { state } = this
    // An unanswered order can be confirmed even if the item is sold out by now: the tap then looks for that
    // order in the store's list.
    const canBeFound = state === 'unanswered' && this.salesApi.findPlacedOrders !== undefined
    return canBeFound || (this.hasCurrentPrices && (state === 'ready' || state === 'unanswered'))
  }

  /** The order, once it is placed. It is hidden from the next shopper who signs in on this device. */
  get order(): Order | undefined {
    return this.#currentBuyerOutcome?.order
  }

  /** Why there are no prices or no order, or a warning about the order. */
  get problem(): string {
    const message = this.#currentBuyerOutcome?.message || (this.order ? '' : this.#priceProblem)
    if (message || this.isPlacing || this.order) return message
    return this.state === 'unanswered' ? ORDER_UNANSWERED_TEXT : LAST_ORDER_TEXTS[this.state]
  }

  /** The outcome, if the shopper who is signed in now has placed the order. */
  get #currentBuyerOutcome() {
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
      const outcome = await this.#placement.place(
        {
          selection: this.#selection,
          buyer,
          isPriceUnchanged: this.#checkPrices(buyer),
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
    await this.#requestPrices(true)
    const isSame = sameContent(shown, this.prices)
    if (!isSame && this.prices)
      this.#outcome = {
        message: this.salesApi.priceChangedText ?? PRICE_CHANGED,
        buyerId: buyer.id,
      }
    return isSame && this.hasCurrentPrices && sameContent(buyer, this.buyer())
  }
}
