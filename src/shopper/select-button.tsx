interface SelectButtonProps {
  /** The address or credit card that the button selects. */
  name: string
  isSelected?: boolean
  onSelect(): void
}

/**
 * Button that selects an address or a credit card. The button covers the whole box of the address or card, so
 * that a tap anywhere in the box selects. The box's other buttons lie above this button.
 */
export function SelectButton({ name, isSelected, onSelect }: SelectButtonProps) {
  const text = isSelected ? 'Selected' : 'Select'
  return (
    <button
      type="button"
      class={`pm-clear-button pm-covering card-select ${isSelected ? 'is-selected' : 'pm-primary-alt-color'}`}
      aria-label={`${text} ${name}`}
      aria-pressed={isSelected}
      onClick={onSelect}
    >
      {isSelected && <i class="fa fa-check fa-small" />}
      {text}
    </button>
  )
}
