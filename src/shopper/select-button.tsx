interface SelectButtonProps {
  /** The address or credit card that the button selects. */
  name: string
  isCurrent?: boolean
  onSelect(): void
}

/**
 * Selects the address or credit card that it stands on. It covers the whole card, below the card's
 * other buttons, so that a tap anywhere selects.
 */
export function SelectButton({ name, isCurrent, onSelect }: SelectButtonProps) {
  const text = isCurrent ? 'Selected' : 'Select'
  return (
    <button
      type="button"
      class={`pm-clear-button pm-covering card-select ${isCurrent ? 'is-selected' : 'pm-primary-alt-color'}`}
      aria-label={`${text} ${name}`}
      aria-pressed={isCurrent}
      onClick={onSelect}
    >
      {isCurrent && <i class="fa fa-check fa-small" />}
      {text}
    </button>
  )
}
