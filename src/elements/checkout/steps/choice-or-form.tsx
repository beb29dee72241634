import type { ComponentChildren } from 'preact'
import type { StepProps } from '../checkout-steps'
import type { AddableAnswer } from '../checkout-store'
import { CurrentChoice, type CurrentChoiceProps } from './current-choice'

interface ChoiceOrFormProps<Item> extends Omit<CurrentChoiceProps<Item>, 'more'>, StepProps {
  answer: AddableAnswer
  /**
   * The button that opens the form, and the `data-hook` values by which scripts find the button and the form.
   */
  more: { text: string; hook: string; formHook: string }
  form: ComponentChildren
}

/**
 * Lets the shopper choose one of the stored items, or add a new one in a form. If none is stored, the form
 * shows at once.
 */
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
