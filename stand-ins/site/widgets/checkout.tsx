/*
 * Builds a payment page around one module-level Desk and mounts it once the API host and storage
 * are set up. Each piece on the page reads its values from that desk while rendering and hands the
 * shopper's choices back to it or to its cart. Most choices end in desk.bill(), which fetches new
 * figures and then refreshes the page. Nothing here sends an order: the footer's main action only
 * asks the desk whether answers are missing.
 */
import { Component } from 'preact'
import { accepted } from '../../../src/client/accepted'
import { orvix } from '../../../src/client/orvix'
import { modals } from '../../../src/common/modal-service'
import { ShoppingFrom } from '../../../src/common/shopping-from'
import { storage } from '../../../src/common/storage-service'
import { ScreenFooter } from '../../../src/pieces/screen-footer'
import { Skeleton } from '../../../src/pieces/skeleton'
import { WidgetHeader } from '../../../src/pieces/widget-header'
import { Bill } from '../../../src/shopper/checkout/bill'
import { CheckoutOptions } from '../../../src/shopper/checkout/checkout-options'
import { OfferTypeSelector } from '../../../src/shopper/checkout/offer-type-selector'
import { OrderOptions } from '../../../src/shopper/checkout/order-options'
import { openScheduler } from '../../../src/shopper/checkout/order-scheduler'
import { MissingAnswers, PaymentForm } from '../../../src/shopper/checkout/payment-form'
import { openPaymentWarning } from '../../../src/shopper/checkout/payment-warning'
import { dueTexts } from '../../../src/shopper/checkout/schedule'
import { TipSelector } from '../../../src/shopper/checkout/tip-selector'
import { customerService } from '../../../src/shopper/customer-service'
import { mount } from '../../../src/view/refresh'
import { NEWPORT, PROVIDENCE } from '../../backend/shop/stores'
import { Faults } from '../outside/faults'
import { Desk } from './checkout/desk'
import { StoreCard } from './checkout/store-card'
import { ColorSwitch } from './gallery/color-switch'
import { showAddresses, showCards } from './shopper/lists'

// Set before the mount below, because desk.start() sends its first requests as soon as the page
// has mounted.
orvix().setAPIHostByOrigin('http://127.0.0.1:3001')
storage().initWebMobile()

const desk = new Desk()
/**
 * The const assertion keeps the three literal types. As plain strings they would no longer fit the
 * offer type that desk.offer() takes.
 */
const TYPES = ['pick_up', 'delivery', 'shipping'] as const
/**
 * Looked up with cart.offer_type, so it needs an entry for each value in TYPES.
 */
const NOTES = { pick_up: 'Pickup', delivery: 'Delivery', shipping: 'Shipping' }

/** Everything that an order asks of its shopper, in a checkout that orders nothing. */
class CheckoutPage extends Component {
  override componentDidMount() {
    // Not awaited: the first render happens while desk.store is still undefined and shows the
    // skeleton until the merchant has been fetched.
    void desk.start()
  }

  /**
   * Payment is rendered only when desk.store is set. The desk creates its tip in the statement
   * right after it sets the store, with no await between them, so Payment may assert that both
   * exist.
   */
  render() {
    return (
      <main class="gallery">
        <div class="gallery-head">
          <h1>A checkout’s pieces</h1>
          <ColorSwitch />
          <button type="button" class="button-stable" onClick={() => showCards()}>
            Cards in the profile
          </button>
          <button type="button" class="button-stable" onClick={warn}>
            A warning
          </button>
        </div>
        <div class="checkout-panel">{desk.store ? <Payment /> : <Skeleton lines={['60%']} />}</div>
        <Faults />
      </main>
    )
  }
}

function Payment() {
  // Read from the desk at each render and not kept any longer, because desk.offer() puts a new
  // cart in place when the order type changes. A cart held from before would take notes that no
  // longer reach the bill.
  const { cart, store, tip, answers, options, offered, figures, isSubmitted } = desk
  return (
    <div class="pm-screen">
      <WidgetHeader merchantName="Payment" />
      <div id="payment-content" class="pm-content">
        <form
          id="payment-form"
          class="pm-stack"
          noValidate
          autocomplete="off"
          onSubmit={event => event.preventDefault()}
        >
          <ShoppingFrom currentMerchant={store!} onChange={showStores} />
          <OfferTypeSelector
            title="Order Type"
            type="order"
            options={TYPES}
            currentSelection={cart.offer_type}
            onSelection={type => desk.offer(type)}
          />
          <PaymentForm
            {...answers}
            showScheduler={!cart.isShipping()}
            schedulerText={cart.isPickup() ? 'Pickup Date' : undefined}
            scheduleTime={dueTexts(cart.isForNow(), desk.window)}
            showNotes
            notes={cart.order_note}
            notesPrefix={NOTES[cart.offer_type]}
            shouldAttachDeliveryNote={cart.isDelivery()}
            isNoteAttached={cart.attach_note}
            isFormSubmitted={isSubmitted}
            onNotesChange={(note, attach) => cart.setOrderNote(note, attach)}
            onShippingOptionChange={option => {
              // Stored before the call below, since bill() reads the option's code from the desk
              // before its first await.
              desk.shippingOption = option
              void desk.bill()
            }}
            onPhoneChange={number =>
              customerService().changePhoneNumber(customerService().getCustomer()!, number)
            }
            onCreditCardClick={() => showCards(true)}
            onAddressClick={() => showAddresses('Payment')}
            onBillingAddressClick={() => showAddresses('Billing')}
            onSchedulerClick={() =>
              openScheduler(() => ({
                times: desk.times,
                chosen: desk.window,
                allowFutureOrders: desk.store?.allow_future_orders,
                // These fields sit in a function that reads the desk when called, not in a fixed
                // object. A later call therefore returns times that were loaded after the
                // scheduler opened.
                onSelect: window => desk.choose(window),
                // Offers the current type again, which keeps the same cart and only reloads its
                // options and times.
                retry: () => void desk.offer(desk.cart.offer_type),
              }))
            }
          />
          <OrderOptions
            options={offered}
            chosen={options}
            onOptionsChange={chosen => {
              // The chosen list replaces the old one as a whole, and must be in place before
              // bill() reads it.
              desk.options = chosen
              void desk.bill()
            }}
          />
          <Bill lines={figures}>
            {!cart.isShipping() && (
              <TipSelector tip={tip!} settings={store!.tip_config} total={cart.getSubTotal()} />
            )}
          </Bill>
        </form>
      </div>
      <ScreenFooter
        mainIcon="fa-credit-card"
        mainText="Place Order"
        mainAction={() => desk.submit()}
      >
        {isSubmitted && <MissingAnswers {...answers} />}
      </ScreenFooter>
    </div>
  )
}

/**
 * Opens the store list for the cart as it is at this moment. Selecting a store only closes the
 * modal: desk.store is assigned in start() alone, so the page keeps its merchant.
 */
function showStores() {
  const { cart, answers } = desk
  // A customer without a default address is allowed. The options request then gets an empty string
  // as its address, and the list gets undefined.
  const { default_address } = answers.customer
  modals().showModal(
    ({ hide }) => (
      <div class="pm-screen">
        <WidgetHeader
          merchantName="Select Store"
          onClose={hide}
          closeLabel="close-change-store-modal"
        />
        <div class="pm-content">
          <div class="pm-stack">
            <CheckoutOptions
              getOptions={() =>
                accepted(
                  orvix().checkout.options(
                    cart.getCartItems(),
                    PROVIDENCE,
                    [NEWPORT],
                    cart.offer_type,
                    default_address?.full_address ?? '',
                  ),
                )
              }
              addressObject={default_address}
              StoreCard={StoreCard}
              onSelect={hide}
            />
          </div>
        </div>
      </div>
    ),
    'Payment_Select_Store',
  )
}

/**
 * Shows the warning with fixed texts: the amounts in it are not worked out from the cart. The
 * first two choices have empty actions, and only the third changes the desk.
 */
function warn() {
  openPaymentWarning(
    [
      { text: 'Add more products', icon: 'fa-cart-plus', action() {} },
      { text: 'Pay <b>$5.99</b> delivery fee', icon: 'fa-dollar-sign', action() {} },
      {
        text: 'Change to pick up',
        icon: 'fa-shopping-basket',
        // Takes the same path as the order type selector, so the cart is carried over to pickup
        // and gets its days and a new bill.
        action: () => desk.offer('pick_up'),
      },
    ],
    'Oh Snap!',
    'You can either',
    'Delivery is free for orders of $50.00 or more.',
    'Payment_Warning',
  )
}

// Comes last because mounting starts the desk, which relies on the setup at the top. The assertion
// means that the host page must contain an element with this id.
mount(CheckoutPage, document.getElementById('checkout')!)
