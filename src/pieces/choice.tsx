import type { ButtonHTMLAttributes } from 'preact'

type ChoiceProps = ButtonHTMLAttributes & { chosen: boolean }

/** One of a few that each say more than a word: a size, an address, an extra. */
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

/** One of many, as a row of a list. */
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
