import type { OfferType } from '../../client/records/search'
import { FixedAriaLabelButton } from '../../pieces/fixed-aria-label-button'
import { titleCase } from '../../tools/capitalize'
import { offerType } from '../../tools/offer-type'

interface OfferTypeSelectorProps {
  title: string
  /** What the shopper is buying: "order" or "subscription". */
  type: string
  options: readonly OfferType[]
  currentSelection?: string
  onSelection(option: OfferType): void
}

/**
 * Buttons for delivery, pickup and shipping. If the store has only one of these offer types, a line of text
 * names that type: "Let's complete your delivery order".
 */
export function OfferTypeSelector(props: OfferTypeSelectorProps) {
  const { title, type, options, currentSelection, onSelection } = props
  if (options.length < 2)
    return (
      <p class="order-type-selector pm-primary-alt-color">
        {["Let's complete your", offerType(options[0]), type].filter(Boolean).join(' ')}
      </p>
    )
  return (
    <section class="order-type-selector">
      <h2 class="pm-primary-color">{title}</h2>
      {/* biome-ignore lint/a11y/useSemanticElements: a fieldset draws a frame of its own */}
      <div class="order-type-bar" role="group" aria-label={title}>
        {options.map(option => {
          const isActive = offerType(option) === offerType(currentSelection)
          return (
            <FixedAriaLabelButton
              key={option}
              class={isActive ? 'active' : ''}
              fixedAriaLabel={`Select order type ${option}`}
              aria-pressed={isActive}
              onClick={() => onSelection(option)}
            >
              {titleCase(offerType(option))}
            </FixedAriaLabelButton>
          )
        })}
      </div>
    </section>
  )
}
