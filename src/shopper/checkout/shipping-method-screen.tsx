/*
 * Lists the ways of shipping that an order can have and marks the current one. The screen keeps no
 * choice of its own: a click closes it and hands the whole option to the caller, who has to pass
 * it back as `chosen`.
 */
import type { ShippingOption } from '../../client/records/order'
import { ChoiceRow } from '../../pieces/choice'
import { WidgetHeader } from '../../pieces/widget-header'
import { shippingText } from './checkout-form-answers'

interface ShippingMethodScreenProps {
  options: readonly ShippingOption[]
  /**
   * Only its `code` is compared. Without one, no option that has a code is marked.
   */
  chosen?: Partial<ShippingOption>
  onSelect(option: ShippingOption): void
  hide(): void
}

export function ShippingMethodScreen({
  options,
  chosen,
  onSelect,
  hide,
}: ShippingMethodScreenProps) {
  return (
    <div class="pm-screen">
      <WidgetHeader merchantName="Shipping Method" onClose={hide} />
      <div class="pm-content">
        <div class="pm-stack">
          <div class="pm-card">
            {options.map(option => (
              <ChoiceRow
                key={option.code}
                chosen={option.code === chosen?.code}
                onClick={() => {
                  // Closing comes first, so `onSelect` runs after the screen has been told to
                  // hide.
                  hide()
                  onSelect(option)
                }}
              >
                {shippingText(option)}
              </ChoiceRow>
            ))}
          </div>
        </div>
      </div>
    </div>
  )
}
