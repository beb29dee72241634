import type { ComponentChildren } from 'preact'
import type { StepProps } from '../checkout-steps'
import type { AddableAnswer } from '../checkout-store'
import { CurrentChoice, type CurrentChoiceProps } from './current-choice'

interface ChoiceOrFormProps<Item> extends Omit<CurrentChoiceProps<Item>, 'more'>, StepProps {
  answer: AddableAnswer
  /** The way to the form, and what scripts out there find both by. */
  more: { text: string; hook: string; formHook: string }
  form: ComponentChildren
}

/** One of what the shopper has already, or a new one. Whoever has none finds the form at once. */
export function ChoiceOrForm<Item>(props: ChoiceOrFormProps<Item>) {
  const { store, answer, more, form, ...choice } = props
  const hasNone = !choice.items.length && !choice.current
  if (!hasNone && !store.hasForm(answer))
    return <CurrentChoice {...choice} more={{ ...more, onChoose: () => store.openForm(answer) }} />
  return (
    <>
      <div data-hook={more.formHook} onInput={() => store.ensureFormOpen(answer)}>
        {form}
      </div>
      {choice.items.length > 0 && (
        <button
          type="button"
          class="pm-clear-button"
          data-hook="cancel-button"
          onClick={() => store.closeForm(answer)}
        >
          Cancel
        </button>
      )}
    </>
  )
}
