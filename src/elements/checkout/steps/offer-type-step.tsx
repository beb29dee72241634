/*
 * Shows one button for each offer type in the store's options. A tap writes the type to the store
 * and then reports it to analytics. Which button is selected comes from the store at each render,
 * so the component keeps no state.
 */
import { tracker } from '../../../bridge/analytics/analytics-dispatcher'
import type { StepProps } from '../checkout-steps'

/**
 * Every type that the options list needs an entry here, because destructuring a missing one throws
 * in render.
 */
const OFFER_TYPES = {
  pick_up: { title: 'Pick Up', icon: 'store' },
  delivery: { title: 'Delivery', icon: 'truck' },
  shipping: { title: 'Shipping', icon: 'package' },
}

export function OfferTypeStep({ store }: StepProps) {
  const { offer_type } = store.data
  return (
    <>
      <p>How would you like to get your order?</p>
      <div class="offer-type-choices">
        {store.options.offerTypes?.map(type => {
          const { title, icon } = OFFER_TYPES[type]
          const isSelected = type === offer_type
          return (
            <button
              key={type}
              type="button"
              data-hook={`offer-type-container-of-${type}`}
              aria-pressed={isSelected}
              onClick={() => {
                // Tapping the selected type again must not count as a change in analytics.
                if (isSelected) return
                store.choose({ offer_type: type })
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
