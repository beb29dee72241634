import { Component, createRef } from 'preact'
import { ShoppingFrom } from '../../common/shopping-from'
import { Alert } from '../../pieces/alert'
import { Checkbox } from '../../pieces/checkbox'
import { LongWaitNote } from '../../pieces/long-wait-note'
import { ScreenFooter } from '../../pieces/screen-footer'
import { Skeleton } from '../../pieces/skeleton'
import { SmallPrint } from '../../pieces/small-print'
import {
  type CardActions,
  showAddresses,
  showCreditCards,
} from '../../shopper/checkout/address-and-card-lists'
import { Bill, BillSkeleton } from '../../shopper/checkout/bill'
import { CheckoutForm, MissingAnswersAlert } from '../../shopper/checkout/checkout-form'
import { getMissingAnswers } from '../../shopper/checkout/checkout-form-answers'
import { focusRow } from '../../shopper/checkout/checkout-row'
import { OfferTypeSelector } from '../../shopper/checkout/offer-type-selector'
import { OrderOptions } from '../../shopper/checkout/order-options'
import { openScheduler } from '../../shopper/checkout/order-scheduler'
import { openPaymentWarning, type WarningChoice } from '../../shopper/checkout/payment-warning'
import { TipSelector } from '../../shopper/checkout/tip-selector'
import { confirmRemoval } from '../../shopper/confirm-removal'
import { inBackground } from '../../tools/in-background'
import type { CartHost } from '../cart-host'
import { Checkout } from './checkout'
import type { CheckoutFlow, CheckoutPopups } from './checkout-flow'
import { GiftRows } from './gift-rows'
import { PromoCode } from './promo-code'
import { pickUpChoice } from './warnings'

/** The first word of the note's title, as in "Pickup Notes". */
const NOTE_PREFIXES = { pick_up: 'Pickup', delivery: 'Delivery', shipping: 'Shipping' }

const POPUPS: CheckoutPopups = {
  openScheduler,
  warn: ({ choices, title, subtitle, message, analyticsName }) =>
    openPaymentWarning(choices, title, subtitle, message, analyticsName),
}

/** What this screen needs from the page around it. */
interface PaymentFlow extends CheckoutFlow {
  /** Adds cards to the shopper's account: typed, read by the camera, or from the phone's wallet. */
  readonly cardActions: CardActions
  readonly page: Pick<CartHost, 'hasBackButton' | 'changeStore'>
  /** Shows the cart again. */
  goBack(): void
}

interface PaymentScreenProps {
  flow: PaymentFlow
  /** The list that is open over the screen from the beginning. */
  initialList?: 'addresses' | 'cards'
}

/** The payment form, the bill, and the button that places the order. */
export class PaymentScreen extends Component<PaymentScreenProps> {
  private readonly checkout = new Checkout(this.props.flow, POPUPS)
  private readonly content = createRef<HTMLDivElement>()
  private lastProblem = ''

  override componentDidMount() {
    void this.checkout.enter()
    const { initialList } = this.props
    if (initialList === 'addresses') this.showAddresses()
    if (initialList === 'cards') this.showCards()
  }

  override componentDidUpdate() {
    this.checkout.reactToChanges()
    const { shownProblem } = this.checkout
    if (shownProblem === this.lastProblem) return
    this.lastProblem = shownProblem
    // A new message pushes the form down. The button that was just pressed has to stay in sight.
    const pressed = this.content.current?.querySelector(':focus')
    pressed?.scrollIntoView({ block: 'nearest' })
  }

  override componentWillUnmount() {
    this.checkout.leave()
  }

  private readonly showAddresses = () => showAddresses(this.props.flow.customerService, 'Payment')

  private readonly showCards = () => {
    const { customerService, cardActions } = this.props.flow
    showCreditCards(customerService, cardActions)
  }

  private readonly chooseTime = () =>
    POPUPS.openScheduler(this.checkout.form.orderTimes.loadForTimePicker())

  private readonly chooseTimeRemedy = { text: 'Choose a time', action: this.chooseTime }

  private readonly retryRemedy = { text: 'Try again', action: () => void this.checkout.enter() }

  /**
   * Places the order. If the answer to the last order was lost, the shopper first has to confirm a second
   * one: the button may have changed from "Place Order" to "Order Again" just before the tap.
   */
  private readonly placeOrder = async () => {
    const { checkout } = this
    const { form, orderPlacer } = checkout
    const again = orderPlacer.orderingState === 'unanswered'
    if (again && !(await confirmRemoval('Order again?', checkout.shownProblem, 'order-again')))
      return
    await orderPlacer.place(again)
    // The form was inert while the order was being placed, and can take the focus only in the next frame.
    requestAnimationFrame(() => {
      const [first] = getMissingAnswers(form.formAnswers)
      if (first) focusRow(first)
      else if (form.coupon.hasUnappliedCode) document.getElementById('promoCode')?.focus()
    })
  }

  render({ flow }: { flow: PaymentFlow }) {
    const { checkout } = this
    const { form, bill, orderPlacer, checkoutError, shownProblem } = checkout
    const { isBusy } = orderPlacer
    return (
      <>
        <div class="payment-problem">{shownProblem && this.problemAlert()}</div>
        <div id="payment-content" class="pm-content" tabIndex={-1} ref={this.content}>
          <form
            id="payment-form"
            name="paymentForm"
            class="pm-stack"
            noValidate
            autocomplete="off"
            // The order can't be changed while it is being placed.
            inert={orderPlacer.isPlacing}
            onSubmit={event => event.preventDefault()}
          >
            {form.merchant
              ? this.formContent()
              : !checkoutError && <Skeleton lines={['60%', '100%']} />}
          </form>
        </div>
        <ScreenFooter
          goBack={flow.page.hasBackButton ? undefined : () => flow.goBack()}
          mainIcon="fa-credit-card"
          mainText={
            orderPlacer.orderingState === 'unanswered' && !isBusy ? 'Order Again' : 'Place Order'
          }
          mainAction={() => inBackground(this.placeOrder())}
          // The shopper first has to see what the order costs now.
          mainDisabled={Boolean(checkoutError) || bill.isAwaited}
          isBusy={isBusy}
        >
          {orderPlacer.shouldMarkMissingRows && <MissingAnswersAlert {...form.formAnswers} />}
          {orderPlacer.isPlacing && <LongWaitNote />}
        </ScreenFooter>
      </>
    )
  }

  /** The message above the form. It is outside the part that scrolls, so that the shopper always sees it. */
  private problemAlert() {
    const { checkout } = this
    const { shownProblem, checkoutError, form, orderPlacer } = checkout
    // The shopper can't close the message while it is unknown whether the store has the last order.
    const canClose = shownProblem === form.notice && orderPlacer.orderingState === 'ready'
    // The pressed button disappears together with the message, so the focus moves to the form first.
    const focusFormThen = (act?: () => void) => () => {
      this.content.current?.focus({ preventScroll: true })
      act?.()
    }
    const clearNotice = focusFormThen(() => {
      form.notice = ''
    })
    const remedies = checkoutError ? this.remedies() : this.missingTimeRemedies()
    return (
      <Alert onClose={canClose ? clearNotice : undefined}>
        {shownProblem}{' '}
        <span class="payment-ways">
          {remedies.map(({ text, action }) => (
            <button type="button" class="pm-clear-button" onClick={focusFormThen(action)}>
              {text}
            </button>
          ))}
        </span>
      </Alert>
    )
  }

  /** Buttons for what the shopper can do when the order can't be placed. */
  private remedies(): Pick<WarningChoice, 'text' | 'action'>[] {
    const { checkout } = this
    if (checkout.needsOtherTime) return [this.chooseTimeRemedy]
    if (!checkout.isOutsideDeliveryArea) {
      const clear = { text: 'Clear the code', action: () => checkout.form.coupon.remove() }
      return checkout.isPromoCodeSuspect ? [clear, this.retryRemedy] : [this.retryRemedy]
    }
    const pickUp = pickUpChoice(checkout.form)
    return [{ text: 'Change address', action: this.showAddresses }, ...(pickUp ? [pickUp] : [])]
  }

  private missingTimeRemedies() {
    const { missingTime, shownProblem, form } = this.checkout
    if (!missingTime || missingTime.text !== shownProblem) return []
    if (missingTime.hasFailedToLoad) return [this.retryRemedy]
    return form.merchant?.allow_future_orders ? [this.chooseTimeRemedy] : []
  }

  private formContent() {
    const { checkout } = this
    const { flow } = this.props
    const { form, bill, orderPlacer } = checkout
    const { cart, coupon, merchant, tip } = form
    const { tOptions } = form.extras
    const { customerService, page } = flow
    return (
      <>
        {merchant && page.changeStore && (
          <ShoppingFrom currentMerchant={merchant} onChange={page.changeStore} />
        )}
        {!cart.hasGiftCards() && (
          <OfferTypeSelector
            title="Order Type"
            type="order"
            options={form.offerTypeOptions}
            currentSelection={cart.offer_type}
            onSelection={type => form.changeOfferTypeTo(type)}
          />
        )}
        {form.showPreorderNote && (
          <p class="pm-note">
            Note, this order includes items with delayed availability of up to 72 hours.
          </p>
        )}
        <CheckoutForm
          // The key gives each shopper a new form, with the shopper's own default card.
          key={customerService.getCustomer()?.id}
          {...form.formAnswers}
          showScheduler={!cart.isShipping()}
          schedulerText={cart.isPickup() ? 'Pickup Date' : 'Schedule'}
          scheduleTime={form.scheduleTime}
          showNotes
          notes={cart.order_note}
          notesPrefix={NOTE_PREFIXES[cart.offer_type]}
          shouldAttachDeliveryNote={cart.isDelivery()}
          isNoteStoredWithAddress={cart.attach_note}
          isFormSubmitted={orderPlacer.shouldMarkMissingRows}
          onNotesChange={(note, attach) => cart.setOrderNote(note, attach)}
          onShippingOptionChange={option => form.shippingOptionChanged(option)}
          onPhoneChange={number => customerService.changePhoneNumber(form.customer, number)}
          onCreditCardClick={this.showCards}
          onAddressClick={this.showAddresses}
          onBillingAddressClick={() => showAddresses(customerService, 'Billing')}
          saveBillingAddress={address =>
            customerService.changeBillingAddress(customerService.getCustomer() ?? {}, address, {
              default: true,
            })
          }
          onSchedulerClick={this.chooseTime}
        />
        {/* Before the extras have loaded, `OrderOptions` would get an empty list, and clear all ticked extras. */}
        {tOptions.length > 0 && (
          <OrderOptions
            options={tOptions}
            chosen={cart.ticked_extras}
            onOptionsChange={options => form.setOrderOptions(options)}
          />
        )}
        <div class="pm-card">
          <GiftRows cart={cart} />
          {form.asksForStoreCredit && (
            <Checkbox
              checked={customerService.shouldUseStoreCredit(merchant)}
              onCheck={isWanted => form.useStoreCredit(isWanted)}
            >
              <span class="pm-item-text">Use Store Credit</span>
            </Checkbox>
          )}
        </div>
        {/* Gift cards take no promo code. But a link may have applied a code, which the shopper has to clear. */}
        {(!cart.hasGiftCards() || coupon.appliedCode) && <PromoCode coupon={coupon} />}
        {!bill.priceDescriptors.length && !checkout.checkoutError && <BillSkeleton />}
        <Bill lines={bill.priceDescriptors} isOutdated={!bill.isCurrent}>
          {form.allowsTip && tip && bill.priceDescriptors.length > 0 && (
            <TipSelector tip={tip} settings={merchant?.tip_config} total={cart.getSubTotal()} />
          )}
        </Bill>
        <SmallPrint key={cart.merchantId} merchantId={cart.merchantId} />
      </>
    )
  }
}
