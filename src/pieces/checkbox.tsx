import type { ComponentChildren } from 'preact'

interface CheckboxProps {
  checked?: boolean
  onCheck?(checked: boolean): void
  /** The text beside the box or the switch. */
  children: ComponentChildren
  name?: string
  disabled?: boolean
  class?: string
}

/** A row with a box to tick. */
export function Checkbox(props: CheckboxProps) {
  return <CheckboxRow {...props} inputClass="pm-check" />
}

/** A row with a switch, for a setting that takes effect immediately. */
export function Switch(props: CheckboxProps) {
  return <CheckboxRow {...props} inputClass="pm-switch" role="switch" />
}

function CheckboxRow(props: CheckboxProps & { inputClass: string; role?: 'switch' }) {
  const { checked, onCheck, children, class: className = '', inputClass, ...attributes } = props
  return (
    <label class={`pm-item ${className}`}>
      {children}
      <input
        {...attributes}
        class={`${inputClass} pm-item-end`}
        type="checkbox"
        checked={checked ?? false}
        onChange={event => onCheck?.(event.currentTarget.checked)}
      />
    </label>
  )
}
