/*
 * Renders the last step of the wizard, in which the shopper checks the order and places it. Until
 * then it shows the shopper's contact data and the products, with any problem above them. Once
 * `placedOrder` exists, the confirmation takes their place. All state comes from the wizard and
 * its order, and the buttons call back into the wizard.
 */
import { LongWaitNote } from '../../../pieces/long-wait-note'
import { ErrorMessage } from '../error-message'
import { IconLine } from '../icon-line'
import { OrderReceived } from '../order-received'
import type { GiftWizard } from './gift-wizard'
import { NavigationButtons } from './navigation-buttons'
import { ProductsSummary } from './products-summary'
import { WizardStep } from './wizard-step'

export function OrderSummary({ wizard }: { wizard: GiftWizard }) {
  const { order, customer, canPlaceOrder } = wizard
  // Without an order all three are undefined, so the step still renders, with a disabled button.
  const { purchase, placedOrder, orderProblem } = order ?? {}
  // `orderProblem` has two roles: before the order is placed it is an error above the details, and
  // afterwards a warning within the confirmation. The button stops being busy as soon as
  // `placedOrder` exists, even if `isOrdering` is still true.
  return (
    <WizardStep
      title="PAYMENT SUMMARY"
      navigationButtons={
        <NavigationButtons
          // The key changes when the order is placed, which removes the focused button. `OrderReceived` focuses
          // its title only if no other element has the focus.
          key={String(Boolean(placedOrder))}
          showBack
          showContinue
          enableContinue={!placedOrder && canPlaceOrder}
          isBusy={Boolean(purchase?.isOrdering) && !placedOrder}
          busyText="Processing Order..."
          continueText={buttonText(wizard)}
          notifyBack={wizard.goBack}
          notifyContinue={wizard.placeOrder}
        />
      }
    >
      {placedOrder ? (
        <OrderReceived orderNumber={placedOrder.id} email={customer?.email} warning={orderProblem}>
          <p>We will follow up with you shortly</p>
        </OrderReceived>
      ) : (
        <>
          {purchase?.isOrdering && <LongWaitNote />}
          {orderProblem && <ErrorMessage key={orderProblem} text={orderProblem} />}
          <div class="payment-details">
            <div>
              <p>
                Logged in as{' '}
                <b translate={false}>
                  {customer?.name} / {customer?.email}
                </b>
              </p>
              <ul class="feature-facts">
                <IconLine icon="phone">{customer?.phone_number}</IconLine>
                <IconLine icon="address-card">{customer?.default_address?.full_address}</IconLine>
              </ul>
            </div>
            <ProductsSummary wizard={wizard} />
          </div>
        </>
      )}
    </WizardStep>
  )
}

/**
 * The placed order is checked first, so its text wins over any ordering state. After an attempt
 * without an answer, the text tells the shopper that a click orders again.
 */
function buttonText({ order }: GiftWizard): string {
  const { purchase, placedOrder } = order ?? {}
  if (placedOrder) return 'Uploaded successfully!'
  return purchase?.orderingState === 'unanswered' ? 'Order again' : 'Place Order'
}
