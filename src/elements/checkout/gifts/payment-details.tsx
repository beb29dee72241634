/*
 * Shows the wizard step in which a shopper checks the order and places it. The store's order
 * decides what appears: without `placed` it is the summary, with a wait notice or a refusal above
 * it, and once `placed` is set, the thanks replace all of that. `problem` therefore has two roles:
 * before the order is placed it is a refusal, and afterwards only a warning next to the thanks.
 */
import { LongWait } from '../../../pieces/long-wait'
import { Fact } from '../fact'
import { OrderReceived } from '../order-received'
import { Refusal } from '../refusal'
import type { CorporateOrdersStore } from './corporate-orders-store'
import { NavigationButtons } from './navigation-buttons'
import { ProductsSummary } from './products-summary'
import { WizardStep } from './wizard-step'

/** A summary of the order, and its result after it was placed. */
export function PaymentDetails({ store }: { store: CorporateOrdersStore }) {
  const { order, customer, canPlace } = store
  // Without an order all three are undefined, so the summary appears without a wait notice or a
  // refusal.
  const { purchase, placed, problem } = order ?? {}
  return (
    <WizardStep
      title="PAYMENT SUMMARY"
      buttons={
        <NavigationButtons
          key={String(Boolean(placed))} // new buttons after the order: the thanks get the focus
          showBack
          showContinue
          enableContinue={!placed && canPlace}
          isBusy={Boolean(purchase?.isPlacing) && !placed}
          busyText="Processing Order..."
          continueText={buttonText(store)}
          notifyBack={store.goBack}
          notifyContinue={store.placeOrder}
        />
      }
    >
      {placed ? (
        <OrderReceived number={placed.id} email={customer?.email} warning={problem}>
          <p>We will follow up with you shortly</p>
        </OrderReceived>
      ) : (
        <>
          {purchase?.isPlacing && <LongWait />}
          {problem && <Refusal key={problem} text={problem} />}
          <div class="payment-details">
            <div>
              <p>
                Logged in as{' '}
                <b translate={false}>
                  {customer?.name} / {customer?.email}
                </b>
              </p>
              <ul class="feature-facts">
                <Fact icon="phone">{customer?.phone_number}</Fact>
                <Fact icon="address-card">{customer?.default_address?.full_address}</Fact>
              </ul>
            </div>
            <ProductsSummary store={store} />
          </div>
        </>
      )}
    </WizardStep>
  )
}

/**
 * A placed order is checked first, so the button can't offer to order again after a success. Apart
 * from that only the state "unanswered" changes the text, and a missing purchase gives "Place
 * Order".
 */
function buttonText({ order }: CorporateOrdersStore): string {
  const { purchase, placed } = order ?? {}
  if (placed) return 'Uploaded successfully!'
  return purchase?.state === 'unanswered' ? 'Order again' : 'Place Order'
}
