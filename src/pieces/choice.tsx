import type { ButtonHTMLAttributes } from 'preact'

type ChoiceProps = ButtonHTMLAttributes & { chosen: boolean }

/** A button for one of several choices, like a size or an address. */
export function Choice({ chosen, class: className = '', ...attributes }: ChoiceProps) {
  return (
    <button
      type="button"
      {...attributes}
      class={`pm-choice ${className} ${chosen ? 'chosen' : ''}`}
      aria-pressed={chosen}
    />
  )
}

/** A button for one of many choices, as a row in a long list. */
export function ChoiceRow({ chosen, class: className = '', children, ...attributes }: ChoiceProps) {
  return (
    <button
      type="button"
      {...attributes}
      class={`pm-item pm-choice-row ${className} ${chosen ? 'chosen' : ''}`}
      aria-pressed={chosen}
    >
      {children}
      {chosen && <i class="fa fa-check pm-item-end" />}
    </button>
  )
}
