/*
 * Draws a checkbox for each entry of `STORE_TYPES` and keeps no state of its own: ticks are worked
 * out from the filter in the props, so the parent has to pass the changed filter back.
 */
import { isTypeTicked, STORE_TYPES, type StoreTypeMatcher, withTypeTicked } from './store-types'

interface StoreTypePickerProps {
  storeTypeMatcher: StoreTypeMatcher
  /**
   * Gets a whole new filter; unticking the last type gives `{}`.
   */
  onChange(filter: StoreTypeMatcher): void
}

/** Checkboxes that filter the stores by type. Their icons also explain the pins on the map. */
export function StoreTypePicker({ storeTypeMatcher, onChange }: StoreTypePickerProps) {
  return (
    <div class="store-type-picker pm-float">
      {STORE_TYPES.map(type => (
        <label key={type.key}>
          <input
            type="checkbox"
            checked={isTypeTicked(storeTypeMatcher, type)}
            onChange={event =>
              onChange(withTypeTicked(storeTypeMatcher, type, event.currentTarget.checked))
            }
          />
          <i class={`fa ${type.icon} fa-small ${type.integrated ? 'pm-primary-alt-color' : ''}`} />
          <span>{type.name}</span>
        </label>
      ))}
    </div>
  )
}
