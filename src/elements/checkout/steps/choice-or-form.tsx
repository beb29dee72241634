import type { ComponentChildren } from 'preact'
import type { StepProps } from '../checkout-steps'
import type { AccountAnswerName } from '../checkout-store'
import { CurrentChoice, type CurrentChoiceProps } from './current-choice'

interface ChoiceOrFormProps<Item> extends Omit<CurrentChoiceProps<Item>, 'addButton'>, StepProps {
  /** Whether the shopper chooses or adds an address or a card here. */
  answerName: AccountAnswerName
  /**
   * The button that opens the form, and the `data-hook` values by which scripts find the button and the form.
   */
  addButton: { text: string; hook: string; formHook: string }
  form: ComponentChildren
}

/**
 * Lets the shopper choose an address or a card of the account, or add a new one in a form. If the account has
 * none, the form shows at once.
 */
export function ChoiceOrForm<Item>(props: ChoiceOrFormProps<Item>) {
  const { checkoutStore, answerName, addButton, form, ...choice } = props
  const hasNone = !choice.items.length && !choice.current
  if (!hasNone && !checkoutStore.isFormOpen(answerName))
    return (
      <CurrentChoice
        {...choice}
        addButton={{ ...addButton, onChoose: () => checkoutStore.openForm(answerName) }}
      />
    )
  return (
    <>
      <div data-hook={addButton.formHook} onInput={() => checkoutStore.ensureFormOpen(answerName)}>
        {form}
      </div>
      {choice.items.length > 0 && (
        <button
          type="button"
          class="pm-clear-button"
          data-hook="cancel-button"
          onClick={() => checkoutStore.closeForm(answerName)}
        >
          Cancel
        </button>
      )}
    </>
  )
}
