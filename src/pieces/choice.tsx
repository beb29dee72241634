import type { ButtonHTMLAttributes } from 'preact'

type ChoiceProps = ButtonHTMLAttributes & { chosen: boolean }

/** A button for one of a few choices with longer texts, like sizes, addresses or extras. */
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

/** Like `Choice`, but as a row of a long list. */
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
