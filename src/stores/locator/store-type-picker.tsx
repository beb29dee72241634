import { isTypeTicked, STORE_TYPES, type StoreTypeMatcher, withTypeTicked } from './store-types'

interface StoreTypePickerProps {
  typeFilter: StoreTypeMatcher
  onChange(filter: StoreTypeMatcher): void
}

/** Checkboxes that filter the stores by type. Their icons also explain the pins on the map. */
export function StoreTypePicker({ typeFilter, onChange }: StoreTypePickerProps) {
  return (
    <div class="store-type-picker pm-float">
      {STORE_TYPES.map(type => (
        <label key={type.key}>
          <input
            type="checkbox"
            checked={isTypeTicked(typeFilter, type)}
            onChange={event =>
              onChange(withTypeTicked(typeFilter, type, event.currentTarget.checked))
            }
          />
          <i class={`fa ${type.icon} fa-small ${type.integrated ? 'pm-primary-alt-color' : ''}`} />
          <span>{type.name}</span>
        </label>
      ))}
    </div>
  )
}
