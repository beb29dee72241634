import { Component, type ComponentType, createRef } from 'preact'
import { tracker } from '../../bridge/analytics/analytics-dispatcher'
import { generateUniqueId } from '../../bridge/unique-id'
import { recoverFocus } from '../../pieces/recover-focus'
import { Skeleton } from '../../pieces/skeleton'
import type { CheckoutState, CheckoutStep } from './checkout-state'
import type { StepKey } from './sales/item-for-sale'
import { SignInPrompt } from './sign-in-prompt'
import { AddressStep } from './steps/address-step'
import { CardStep } from './steps/card-step'
import { ClubPlanStep } from './steps/club-plan-step'
import { GiftPriceStep } from './steps/gift-price-step'
import { GiftStep } from './steps/gift-step'
import { MembershipLengthStep } from './steps/membership-length-step'
import { PhoneStep } from './steps/phone-step'
import { PickupOrDeliveryStep } from './steps/pickup-or-delivery-step'
import { PickupStoreStep } from './steps/pickup-store-step'

export interface StepProps {
  checkoutState: CheckoutState
}

const STEP_VIEWS: Record<StepKey, ComponentType<StepProps>> = {
  offerType: PickupOrDeliveryStep,
  fulfiller: PickupStoreStep,
  addons: ClubPlanStep,
  address: AddressStep,
  phone_number: PhoneStep,
  limited_cycles: MembershipLengthStep,
  gift_data: GiftStep,
  gift_card_price: GiftPriceStep,
  credit_card: CardStep,
}

export function CheckoutSteps({ checkoutState }: StepProps) {
  return (
    <div class="checkout-steps">
      <GreetingOrSignIn checkoutState={checkoutState} />
      <div class="pm-card">
        {checkoutState.steps.map(step => (
          // Another shopper gets new steps, without the text that the last shopper has typed.
          <Step
            key={`${step.key} ${checkoutState.customer?.id}`}
            checkoutState={checkoutState}
            step={step}
          />
        ))}
      </div>
    </div>
  )
}

function GreetingOrSignIn({ checkoutState: { customer } }: StepProps) {
  if (customer === null) return <SignInPrompt />
  if (!customer) return <Skeleton lines={['40%']} />
  return (
    <p>
      Hi, <b>{customer.name || customer.email}</b>
    </p>
  )
}

class Step extends Component<StepProps & { step: CheckoutStep }> {
  private readonly id = `pm-step-${generateUniqueId()}`
  /** A step that was opened once keeps its fields on the page, so that the typed text stays when it closes. */
  private wasOpened = false
  private readonly body = createRef<HTMLDivElement>()
  private lastFocused?: Element

  override componentDidMount() {
    if (this.props.step.isOpen) this.trackOpening()
  }

  override componentDidUpdate({ step }: { step: CheckoutStep }) {
    if (this.props.step.isOpen && !step.isOpen) this.trackOpening()
    this.recoverLostFocus()
  }

  /**
   * If the focused element was removed, moves the focus to the element that has replaced it. For example, a
   * tap on "Add new credit card" replaces the list of cards by a form, and removes the button.
   */
  private recoverLostFocus() {
    const { current: body } = this.body
    if (!this.lastFocused || !body || body.contains(this.lastFocused)) return
    const find = (css: string) => body.querySelector<HTMLElement>(css)
    // When the focused element is removed, browsers focus `document.body`. The focus stays there while the
    // new fields load, and each render tries again to move it.
    if (document.activeElement === document.body)
      recoverFocus(find('[aria-pressed="true"]') ?? find('input, button'))
    else this.lastFocused = undefined
  }

  private trackOpening() {
    tracker().trackEvent('Checkout', 'StepChange', this.props.step.key)
  }

  render({ checkoutState, step }: StepProps & { step: CheckoutStep }) {
    const { key, title, canOpen, isOpen, needsAnswer } = step
    this.wasOpened ||= isOpen
    const Body = STEP_VIEWS[key]
    return (
      <section class={`checkout-step ${needsAnswer ? 'is-asked' : ''}`} aria-hidden={!title}>
        <h3>
          <button
            type="button"
            class="pm-item"
            aria-expanded={isOpen}
            aria-controls={this.wasOpened ? this.id : undefined}
            disabled={!canOpen}
            onClick={() => checkoutState.toggle(step)}
          >
            {title ? <span>{title}</span> : <span class="pm-skeleton">&nbsp;</span>}
            <i class="fa fa-chevron-down fa-small" />
          </button>
        </h3>
        {this.wasOpened && (
          <div
            class="checkout-step-body"
            id={this.id}
            ref={this.body}
            hidden={!isOpen}
            onFocusIn={event => {
              this.lastFocused = event.target as Element
            }}
          >
            <Body checkoutState={checkoutState} />
          </div>
        )}
      </section>
    )
  }
}
