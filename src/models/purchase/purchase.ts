import { type CallFailure, succeeded } from '../../client/api-result'
import { failureText } from '../../client/failure-text'
import type { PriceDescriptor } from '../../client/records/order'
import { announceChange } from '../../tools/changes'
import { LatestOnly } from '../../tools/latest-only'
import { deepCopy, sameContent } from '../../tools/same-content'
import { CANNOT_ORDER_TEXTS, type OrderingState } from '../last-order-texts'
import {
  ItemOrderPlacement,
  ORDER_UNANSWERED_TEXT,
  type OrderOutcome,
} from './item-order-placement'
import type { Buyer, PurchaseApi } from './purchase-api'

const PRICE_CHANGED = 'The price has changed. Please look at it again before you confirm.'

/**
 * The purchase of a single item without a cart, from the first price to the order. The `selection` is what
 * the shopper has chosen, like the number of tickets.
 *
 * Nothing here reports changes to the screens. They read the purchase each time that they are drawn: after each tap and
 * each answer of the backend.
 *
 *     const purchase = new Purchase(purchaseApi, selection, () => ({ id: customer.id, card: card?.token }))
 *     void purchase.loadPrices()
 *     <button disabled={!purchase.canConfirm} onClick={() => purchase.confirm()}>Confirm Purchase</button>
 */
export class Purchase<Selection, Order extends { id: string }> {
  /**
   * The rows of the bill, with all prices. After a change of the selection the former rows stay until the new
   * ones have loaded. Undefined if they failed to load.
   */
  billRows?: PriceDescriptor[]
  isOrdering = false

  #selection: Selection
  /** The selection whose prices are in `billRows`. */
  #pricedSelection?: Selection
  /** The selection for which prices were last requested. These prices may still be on their way. */
  #lastRequestedSelection?: Selection
  #priceProblem = ''
  #outcome?: OrderOutcome<Order> & { buyerId: string }
  readonly #latestPriceRequest = new LatestOnly()
  readonly #placement: ItemOrderPlacement<Selection, Order>

  constructor(
    private readonly purchaseApi: PurchaseApi<Selection, Order>,
    selection: Selection,
    /** Returns the shopper who is signed in now: another one may have signed in since the purchase began. */
    private readonly buyer: () => Buyer | undefined,
  ) {
    this.#selection = deepCopy(selection) as Selection
    this.#placement = new ItemOrderPlacement(purchaseApi)
  }

  get selection(): Selection {
    return this.#selection
  }

  /** Chooses another quantity, for example. Has no effect while the order is being placed and after it. */
  changeSelection(selection: Selection): Promise<void> {
    if (this.isOrdering || this.order) return Promise.resolve()
    this.#selection = deepCopy(selection) as Selection
    return this.#hasSamePriceAs(this.#lastRequestedSelection)
      ? Promise.resolve()
      : this.loadPrices()
  }

  /**
   * Whether the current selection costs the same as `other`: another recipient's name, for example, doesn't change the
   * price.
   */
  #hasSamePriceAs(other: Selection | undefined): boolean {
    const { purchaseApi } = this
    const getPriceFactors = (selection: Selection) =>
      purchaseApi.getPriceRelevantPart ? purchaseApi.getPriceRelevantPart(selection) : selection
    return (
      other !== undefined && sameContent(getPriceFactors(other), getPriceFactors(this.#selection))
    )
  }

  /** Loads the prices for the current selection. Has no effect while the order is being placed. */
  async loadPrices(): Promise<void> {
    if (!this.isOrdering) await this.#requestPrices()
  }

  async #requestPrices(mustReload = false): Promise<void> {
    const selection = this.#selection
    this.#lastRequestedSelection = selection
    const isLatest = this.#latestPriceRequest.start()
    const answer = await this.purchaseApi
      .loadPrices(selection, mustReload)
      .catch((failure: CallFailure) => failure)
    if (!isLatest()) return
    const prices = succeeded(answer) ? answer.data?.payment_details?.price_descriptors : undefined
    this.billRows = prices
    this.#pricedSelection = prices && selection
    this.#priceProblem = prices ? '' : failureText(answer)
  }

  /**
   * Whether `billRows` belong to the current selection. Otherwise the item can't be ordered, because a shopper
   * never pays a price that was not shown.
   */
  get hasCurrentPrices(): boolean {
    return this.#hasSamePriceAs(this.#pricedSelection)
  }

  /**
   * Whether the shopper can order now. "unanswered" means that the store hasn't answered their last order of this item.
   * Then the buy button has to say "Order again", and to call `confirm(true)`.
   */
  get orderingState(): OrderingState {
    if (this.isOrdering) return 'under way'
    const { id } = this.buyer() ?? {}
    return id ? this.#placement.getOrderingState(id) : 'ready'
  }

  get canConfirm(): boolean {
    if (this.buyer()?.card === undefined || this.order) return false
    const { orderingState } = this
    // If the last order is unanswered, a tap on "Order again" first looks for that order. This works without prices,
    // which no longer load if the item has sold out meanwhile.
    const canLookForOrder =
      orderingState === 'unanswered' && this.purchaseApi.findPlacedOrders !== undefined
    return (
      canLookForOrder ||
      (this.hasCurrentPrices && (orderingState === 'ready' || orderingState === 'unanswered'))
    )
  }

  /** The placed order. Hidden from another shopper who signs in on this device later. */
  get order(): Order | undefined {
    return this.#currentBuyerOutcome?.order
  }

  /** A message for the shopper: why the prices or the order failed, or a warning about the order. */
  get problem(): string {
    const message = this.#currentBuyerOutcome?.message || (this.order ? '' : this.#priceProblem)
    if (message || this.isOrdering || this.order) return message
    return this.orderingState === 'unanswered'
      ? ORDER_UNANSWERED_TEXT
      : CANNOT_ORDER_TEXTS[this.orderingState]
  }

  /** The outcome of the last order, if the shopper who is signed in now has placed that order. */
  get #currentBuyerOutcome() {
    return this.#outcome?.buyerId === this.buyer()?.id ? this.#outcome : undefined
  }

  /**
   * Places the order. `again` is true only after a tap on "Order again": then the item is ordered although the last
   * order is unanswered.
   */
  async confirm(again = false): Promise<void> {
    const buyer = this.buyer()
    if (!buyer || !this.canConfirm) return
    this.#outcome = undefined
    this.isOrdering = true
    try {
      const outcome = await this.#placement.place(
        {
          selection: this.#selection,
          buyer,
          finalCheck: this.#reloadAndComparePrices(buyer),
          isSignedIn: () => this.buyer()?.id === buyer.id,
        },
        again,
      )
      // If the price has changed, `#reloadAndComparePrices` has stored a message. An empty outcome must not
      // replace that message.
      if (outcome.order || outcome.message || !this.#outcome)
        this.#outcome = { ...outcome, buyerId: buyer.id }
    } finally {
      this.isOrdering = false
      setTimeout(announceChange)
    }
  }

  /**
   * Loads the prices again right before the order, because the store may have changed them since they were
   * shown. Returns whether the order can be sent: the prices, the shopper and the card are the same as at the
   * tap. If the prices differ, the shopper gets a message.
   */
  async #reloadAndComparePrices(buyer: Buyer): Promise<boolean> {
    const shownPrices = this.billRows
    await this.#requestPrices(true)
    const isSame = sameContent(shownPrices, this.billRows)
    if (!isSame && this.billRows)
      this.#outcome = {
        message: this.purchaseApi.priceChangedText ?? PRICE_CHANGED,
        buyerId: buyer.id,
      }
    return isSame && this.hasCurrentPrices && sameContent(buyer, this.buyer())
  }
}
