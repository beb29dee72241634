/*
 * Draws a button for each offer type in the checkout options, and marks the one that the answers
 * hold. A tap saves the type as an answer first and then tells analytics. Without a list of types,
 * only the question shows.
 */
import { tracker } from '../../../bridge/analytics/analytics-dispatcher'
import type { StepProps } from '../checkout-steps'

/**
 * The keys are the values of `offer_type`. A type without an entry would make the whole step fail
 * in render.
 */
const PICKUP_OR_DELIVERY_BUTTONS = {
  pick_up: { title: 'Pick Up', icon: 'store' },
  delivery: { title: 'Delivery', icon: 'truck' },
  shipping: { title: 'Shipping', icon: 'package' },
}

export function PickupOrDeliveryStep({ checkoutState }: StepProps) {
  const { offer_type } = checkoutState.allAnswers
  return (
    <>
      <p>How would you like to get your order?</p>
      <div class="offer-type-choices">
        {checkoutState.options.offerTypes?.map(type => {
          const { title, icon } = PICKUP_OR_DELIVERY_BUTTONS[type]
          const isSelected = type === offer_type
          return (
            <button
              key={type}
              type="button"
              data-hook={`offer-type-container-of-${type}`}
              aria-pressed={isSelected}
              onClick={() => {
                // The selected type is already saved, so another tap neither writes the answers
                // nor sends an event.
                if (isSelected) return
                checkoutState.setAnswers({ offer_type: type })
                tracker().trackEvent('Checkout', 'OfferTypeChanged', type)
              }}
            >
              <span class={`offer-type-circle ${isSelected ? 'offer-type-circle-selected' : ''}`}>
                <i class={`fa fa-${icon}`} />
              </span>
              <span
                class={isSelected ? 'offer-type-slug-selected' : ''}
                data-hook="offer-type-slug"
              >
                {title}
              </span>
            </button>
          )
        })}
      </div>
    </>
  )
}
