/*
 * Draws a club's checkout and passes the shopper's taps on to a `ClubCheckout`, which holds the
 * state and talks to the backend. Mounting starts the load, and each drawing reads the checkout's
 * fields anew. The component calls no `setState`, so a redraw after a change has to be started
 * from outside it. The footer's button runs `join`, which may ask for a confirmation, then awaits
 * `subscribe` and leads the shopper to the first row that is still empty.
 */
import { Component } from 'preact'
import type { ClubRequestData } from '../bridge/widget-calls'
import { Alert } from '../pieces/alert'
import { LongWaitNote } from '../pieces/long-wait-note'
import { NotLoaded } from '../pieces/not-loaded'
import { ScreenFooter } from '../pieces/screen-footer'
import { Skeleton } from '../pieces/skeleton'
import { SmallPrint } from '../pieces/small-print'
import { showAddresses, showCreditCards } from '../shopper/checkout/address-and-card-lists'
import { Bill } from '../shopper/checkout/bill'
import { CheckoutForm } from '../shopper/checkout/checkout-form'
import { getMissingAnswers } from '../shopper/checkout/checkout-form-answers'
import { focusRow } from '../shopper/checkout/checkout-row'
import { OfferTypeSelector } from '../shopper/checkout/offer-type-selector'
import { confirmRemoval } from '../shopper/confirm-removal'
import { inBackground } from '../tools/in-background'
import { ClubCheckout } from './club-checkout'
import type { ClubHost } from './club-host'

interface ClubCheckoutProps extends ClubRequestData {
  page: ClubHost
}

/**
 * The form of a club's checkout, its bill, and the button that joins the club. For another club or another
 * shopper, the parent has to set another `key`.
 */
export class ClubCheckoutScreen extends Component<ClubCheckoutProps> {
  /**
   * Made once, from the first props. Without a new `key`, another club in the props would change
   * nothing here, and the button would still join the first club.
   */
  private readonly checkout = new ClubCheckout(this.props.page, this.props)
  /**
   * Set before the screen is opened anew, so that further updates of this old screen don't open it
   * again and again.
   */
  private isLeaving = false

  override componentDidMount() {
    // `loadClub` turns a failed request into `loadFailure`, which `render` shows with a way to
    // retry, so the promise isn't awaited here.
    void this.checkout.loadClub()
  }

  /** After a sign-out, opens the checkout anew, which asks the shopper to sign in. */
  override componentDidUpdate() {
    const { page, club, merchantId } = this.props
    if (this.isLeaving || page.customerService.signInStatus() !== 'guest') return
    this.isLeaving = true
    page.openClubScreen('wineClubCheckout', { club, merchantId })
  }

  override componentWillUnmount() {
    // This cancels no request. It only keeps a load or a join that ends later from opening the
    // membership's screen.
    this.checkout.leaveScreen()
  }

  private readonly join = async () => {
    const { checkout } = this
    // Both values are read before the dialog opens, so `subscribe` gets the answer to the very
    // question that the shopper has confirmed, even if the state changes meanwhile.
    const { isJoinUnanswered: again, joinProblem } = checkout
    if (again && !(await confirmRemoval('Join again?', joinProblem, 'order-again'))) return
    await checkout.subscribe(again)
    const [first] = getMissingAnswers(checkout.formAnswers)
    // Missing data makes `subscribe` return without an exception, so the rows are checked again
    // here. The focus waits for a frame because the form is inert while the checkout is busy, and
    // nothing in an inert form can take the focus.
    if (first && !checkout.joinProblem) requestAnimationFrame(() => focusRow(first))
  }

  render() {
    const { checkout } = this
    const { loadFailure, currentOfferType, isBusy, isJoinUnanswered, joinProblem } = checkout
    // A retry clears `loadFailure` at once, so the next drawing shows the form or its skeleton
    // again.
    if (loadFailure)
      return (
        <div class="pm-content">
          <NotLoaded
            title="This club can’t be joined now"
            reason={loadFailure}
            onRetry={() => checkout.loadClub()}
          />
        </div>
      )
    // The footer's button is outside the form and joins by its own action. Pressing Enter in a
    // field can still submit the form, and without `preventDefault` the browser would then load a
    // page.
    return (
      <>
        <div class="pm-content">
          <form
            class="pm-stack club-checkout"
            noValidate
            autocomplete="off"
            inert={isBusy}
            onSubmit={event => event.preventDefault()}
          >
            {currentOfferType ? this.formContent() : <Skeleton lines={['60%', '100%', '100%']} />}
          </form>
        </div>
        <ScreenFooter
          mainIcon="fa-credit-card"
          mainText={isJoinUnanswered ? 'Join Again' : 'Join Now'}
          mainAction={() => inBackground(this.join())}
          mainDisabled={!currentOfferType}
          isBusy={isBusy}
        >
          {joinProblem && <Alert>{joinProblem}</Alert>}
          {isBusy && !joinProblem && <LongWaitNote />}
          {this.summary()}
        </ScreenFooter>
      </>
    )
  }

  /** Shows above the "Join Now" button what the shopper agrees to: the club and its price. */
  private summary() {
    const { club, billRows } = this.checkout
    const total = billRows.find(({ key }) => key === 'total_amount')
    // The bill has no rows until the first prices have loaded. With a total of $82.39 and a cycle
    // of “Month”, the line reads “$82.39 every month”; without a cycle, it has only the total.
    if (!total) return null
    return (
      <p class="club-agreed">
        <b>{club.name}</b>
        <span>
          {total.value} {club.cycle && `every ${club.cycle.toLowerCase()}`}
        </span>
      </p>
    )
  }

  private formContent() {
    const { checkout } = this
    const { page, merchantId } = this.props
    const { customerService, cardActions } = page
    // Changes of the phone, address or card go to `customerService`, not to the checkout.
    // `subscribe` waits until they are saved and then reads the customer again.
    const { formAnswers, customer } = checkout
    return (
      <>
        <OfferTypeSelector
          title="Subscription Type"
          type="subscription"
          options={checkout.offerTypes}
          currentSelection={checkout.currentOfferType}
          onSelection={type => checkout.changeOfferType(type)}
        />
        <CheckoutForm
          {...formAnswers}
          isFormSubmitted={checkout.formSubmitted && !checkout.isBusy}
          onPhoneChange={number => customerService.changePhoneNumber(customer, number)}
          onAddressClick={() => showAddresses(customerService, 'Payment')}
          onCreditCardClick={() =>
            showCreditCards(customerService, cardActions, { isRecurring: true })
          }
          onBillingAddressClick={() => showAddresses(customerService, 'Billing')}
          saveBillingAddress={address =>
            customerService.changeBillingAddress(customer, address, { default: true })
          }
        />
        <Bill lines={checkout.billRows} />
        <SmallPrint merchantId={merchantId} />
      </>
    )
  }
}
