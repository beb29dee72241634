interface DefaultSwitchProps {
  isDefault: boolean
  disabled?: boolean
  onChoose(): void
}

/** Makes one of several the usual one. It is only switched off by choosing another. */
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
