import { tracker } from '../../../bridge/analytics/analytics-dispatcher'
import type { StepProps } from '../checkout-steps'

const OFFER_TYPES = {
  pick_up: { slug: 'Pick Up', icon: 'store' },
  delivery: { slug: 'Delivery', icon: 'truck' },
  shipping: { slug: 'Shipping', icon: 'package' },
}

export function OfferTypeStep({ store }: StepProps) {
  const { offer_type } = store.data
  return (
    <>
      <p>How would you like to get your order?</p>
      <div class="offer-type-choices">
        {store.options.offerTypes?.map(type => {
          const { slug, icon } = OFFER_TYPES[type]
          const isSelected = type === offer_type
          return (
            <button
              key={type}
              type="button"
              data-hook={`offer-type-container-of-${type}`}
              aria-pressed={isSelected}
              onClick={() => {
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
                {slug}
              </span>
            </button>
          )
        })}
      </div>
    </>
  )
}
