import type { ComponentChildren } from 'preact'
import type { StepProps } from '../checkout-steps'
import type { AccountItemKind } from '../checkout-store'
import { CurrentChoice, type CurrentChoiceProps } from './current-choice'

interface ChoiceOrFormProps<Item> extends Omit<CurrentChoiceProps<Item>, 'addButton'>, StepProps {
  /** The answer of the checkout that the shopper chooses or adds here. */
  itemKind: AccountItemKind
  /**
   * The button that opens the form, and the `data-hook` values by which scripts find the button and the form.
   */
  addButton: { text: string; hook: string; formHook: string }
  form: ComponentChildren
}

/**
 * Lets the shopper choose one of the stored items, or add a new one in a form. If none is stored, the form
 * shows at once.
 */
export function ChoiceOrForm<Item>(props: ChoiceOrFormProps<Item>) {
  const { checkoutStore, itemKind, addButton, form, ...choice } = props
  const hasNone = !choice.items.length && !choice.current
  if (!hasNone && !checkoutStore.isFormOpen(itemKind))
    return (
      <CurrentChoice
        {...choice}
        addButton={{ ...addButton, onChoose: () => checkoutStore.openForm(itemKind) }}
      />
    )
  return (
    <>
      <div data-hook={addButton.formHook} onInput={() => checkoutStore.ensureFormOpen(itemKind)}>
        {form}
      </div>
      {choice.items.length > 0 && (
        <button
          type="button"
          class="pm-clear-button"
          data-hook="cancel-button"
          onClick={() => checkoutStore.closeForm(itemKind)}
        >
          Cancel
        </button>
      )}
    </>
  )
}
