interface SelectButtonProps {
  /** What is on the card. */
  name: string
  isCurrent?: boolean
  onSelect(): void
}

/** Takes what is on a card, and lies over all of it. Other buttons on the card lie above. */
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
