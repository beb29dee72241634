/*
 * Draws the checkout from two shared objects, a `Purchase` with the selection, prices and order,
 * and a `Payer` with the shopper and card. The form holds no copy of their state: its handlers
 * call their methods, and each drawing reads them afresh. One button leads through the steps, from
 * signing in and adding a card to ordering. Once the purchase has an order, the confirmation takes
 * the place of the whole form.
 */
import { Component } from 'preact'
import { failureText } from '../../client/failure-text'
import type { OrderItemRecord, SentOrderRecord } from '../../client/records/item-order'
import { quantityChoices } from '../../models/purchase/item-purchase-api'
import type { Purchase } from '../../models/purchase/purchase'
import { Alert } from '../../pieces/alert'
import { BillLines } from '../../pieces/bill-lines'
import { FixedAriaLabelButton } from '../../pieces/fixed-aria-label-button'
import { LongWaitNote } from '../../pieces/long-wait-note'
import { Skeleton } from '../../pieces/skeleton'
import { loadWithSpinner } from '../../shopper/load-with-spinner'
import { inBackground } from '../../tools/in-background'
import { OrderPlaced } from './order-placed'
import type { Payer } from './payer'
import { PaymentMethodButton } from './payment-method-button'

interface TicketOrGiftCardFormProps {
  /** The id of the store that sells the tickets or the gift card. */
  merchantId: string
  purchase: Purchase<readonly OrderItemRecord[], SentOrderRecord>
  payer: Payer
  onClose(): void
}

/** The form in which the shopper buys tickets or a gift card. */
export class TicketOrGiftCardForm extends Component<TicketOrGiftCardFormProps> {
  /**
   * The code for the list is loaded at the first use. If `loadWithSpinner` gives nothing, the
   * click has no further effect.
   */
  private readonly openCardList = async () => {
    const cards = await loadWithSpinner(() => import('./open-card-list'))
    cards?.openCardList(this.props.payer)
  }

  private readonly signIn = async () => {
    const { merchantId, payer } = this.props
    const signIn = await loadWithSpinner(() => import('../login-or-register'))
    // The shopper is loaded only after a completed sign-in. If they cancel, `initiateLogin`
    // rejects, `loadCustomer` is skipped, and the rejection goes to `inBackground`.
    if (signIn) inBackground(signIn.initiateLogin(merchantId).then(() => payer.loadCustomer()))
  }

  /**
   * `again` is true if the last attempt is in the state "unanswered", when the button says "Order
   * again".
   */
  private async confirm(again: boolean) {
    const { purchase, payer } = this.props
    await purchase.confirm(again)
    // Success is read from `purchase.order`, not from a result of `confirm`. Without an order, the
    // shopper and cards on show may be out of date.
    if (!purchase.order) await payer.reloadAfterFailure()
  }

  /**
   * The prices are always requested again, but the shopper only if that request had failed.
   * Otherwise a known shopper would give way to the spinner for no reason.
   */
  private readonly reloadPricesAndShopper = () => {
    const { purchase, payer } = this.props
    void purchase.loadPrices()
    if (payer.isCustomerUnknown) void payer.loadCustomer()
  }

  private renderItem(item: OrderItemRecord, index: number) {
    const { purchase } = this.props
    // Finds the line by its position and hands over a new list. With quantities 1 and 2, choosing
    // 3 in the second line gives 1 and 3; the first record is passed on as it was.
    const choose = (item_quantity: number) =>
      purchase.changeSelection(
        purchase.selection.map((other, at) => (at === index ? { ...other, item_quantity } : other)),
      )
    return (
      <label class="order-item" data-hook="order-item" key={item.item_id}>
        <span data-hook="order-item-description">{item.item_description}</span>
        <span class="pm-select">
          <select
            class="pm-input"
            data-hook="order-item-quantity"
            value={item.item_quantity}
            disabled={purchase.isOrdering}
            onChange={event => void choose(Number(event.currentTarget.value))}
          >
            {quantityChoices(purchase.selection).map(quantity => (
              <option value={quantity}>{quantity}</option>
            ))}
          </select>
        </span>
      </label>
    )
  }

  /** The button for what the shopper has to do next: try again, sign in, add a card, or order. */
  private renderNextStepButton() {
    const { purchase, payer } = this.props
    // True if loading the prices has left a problem and no bill to show. With an older bill still
    // there, the form goes on to the later steps.
    const isUnpriced = !purchase.billRows && purchase.problem && !purchase.canConfirm
    // This check must come before the one for null: an unknown shopper is null too, and would
    // otherwise be asked to sign in after a mere failure of the request.
    if (payer.isCustomerUnknown || (payer.customer && isUnpriced))
      return (
        <button type="button" class="button-pellmora-outline" onClick={this.reloadPricesAndShopper}>
          Try again
        </button>
      )
    if (payer.customer === null)
      return (
        <button type="button" class="pm-btn" onClick={this.signIn}>
          Login to Continue
        </button>
      )
    // While the shopper loads, `customer` is undefined. It passes this check and the one above, so
    // the order button shows in the meantime.
    if (payer.customer && !payer.card)
      return (
        <FixedAriaLabelButton
          fixedAriaLabel="add-payment-method"
          class="pm-btn"
          data-hook="add-payment-method-to-order"
          onClick={this.openCardList}
        >
          Add Payment Method
        </FixedAriaLabelButton>
      )
    const isUnanswered = purchase.orderingState === 'unanswered'
    // During an order, the button is marked as busy instead of disabled; `canConfirm` counts only
    // when no order is being sent.
    return (
      <FixedAriaLabelButton
        fixedAriaLabel="confirm-purchase"
        class="pm-btn"
        data-hook="confirm-order"
        disabled={!purchase.isOrdering && !purchase.canConfirm}
        isBusy={purchase.isOrdering}
        onClick={() => void this.confirm(isUnanswered)}
      >
        {isUnanswered ? 'Order again' : 'Confirm Purchase'}
      </FixedAriaLabelButton>
    )
  }

  render({ purchase, payer, onClose }: TicketOrGiftCardFormProps) {
    const { order, billRows, isOrdering } = purchase
    // A problem that remains beside a placed order is only a warning, so it goes to the
    // confirmation and doesn't hide the order.
    if (order) return <OrderPlaced order={order} warning={purchase.problem} onClose={onClose} />
    // The purchase's own problem goes first. The general text fills in if only the request for the
    // shopper has failed, so that "Try again" doesn't stand without a reason.
    const problem = purchase.problem || (payer.isCustomerUnknown && failureText(undefined))
    // An earlier bill stays visible, marked as outdated, while new prices load. The skeleton shows
    // only if there is neither a bill nor a problem. Cancel is disabled during an order, in line
    // with `canDismiss` in `openCheckout`.
    return (
      <div class="pm-form item-order" data-hook="order-preview">
        {purchase.selection.map((item, index) => this.renderItem(item, index))}
        <PaymentMethodButton payer={payer} disabled={isOrdering} onOpen={this.openCardList} />
        {billRows && <BillLines lines={billRows} isOutdated={!purchase.hasCurrentPrices} />}
        {!billRows && !problem && <Skeleton lines={['100%', '100%', '100%']} />}
        {problem && (
          <div data-hook="payment-error-message">
            <Alert>{problem}</Alert>
          </div>
        )}
        {isOrdering && <LongWaitNote />}
        {this.renderNextStepButton()}
        <button
          type="button"
          class="button-stable"
          data-hook="place-order-cancel"
          disabled={isOrdering}
          onClick={onClose}
        >
          Cancel
        </button>
      </div>
    )
  }
}
