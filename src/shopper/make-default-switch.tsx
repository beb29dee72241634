interface MakeDefaultSwitchProps {
  isDefault: boolean
  disabled?: boolean
  onChoose(): void
}

/**
 * Switch that makes an address or a card the default. The shopper can't switch it off, but can make another
 * address or card the default.
 */
export function MakeDefaultSwitch({ isDefault, disabled, onChoose }: MakeDefaultSwitchProps) {
  return (
    <label class="pm-default">
      Default
      <input
        type="checkbox"
        role="switch"
        class="pm-switch pm-border-primary"
        checked={isDefault}
        aria-checked={isDefault}
        disabled={isDefault || disabled}
        onChange={() => onChoose()}
      />
    </label>
  )
}
