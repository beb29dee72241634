interface DefaultSwitchProps {
  isDefault: boolean
  disabled?: boolean
  onChoose(): void
}

/**
 * Switch that makes an address or a card the default. It can't be switched off, only on at another
 * one.
 */
export function DefaultSwitch({ isDefault, disabled, onChoose }: DefaultSwitchProps) {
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
