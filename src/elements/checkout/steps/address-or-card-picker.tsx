import type { ComponentChildren } from 'preact'
import type { AddressOrCard } from '../checkout-state'
import type { StepProps } from '../checkout-steps'
import { ListPicker, type ListPickerProps } from './list-picker'

interface AddressOrCardPickerProps<Item>
  extends Omit<ListPickerProps<Item>, 'newItemButton'>,
    StepProps {
  itemKind: AddressOrCard
  /** The button that opens the form. Scripts find the button by `dataHook`, and the form by `formDataHook`. */
  newItemButton: { text: string; dataHook: string; formDataHook: string }
  form: ComponentChildren
}

/**
 * Lets the shopper choose an address or a card of the account, or add a new one in a form. An account without
 * addresses or cards shows the form at once.
 */
export function AddressOrCardPicker<Item>(props: AddressOrCardPickerProps<Item>) {
  const { checkoutState, itemKind, newItemButton, form, ...choice } = props
  const hasNone = !choice.items.length && !choice.current
  if (!hasNone && !checkoutState.isFormOpen(itemKind))
    return (
      <ListPicker
        {...choice}
        newItemButton={{ ...newItemButton, onChoose: () => checkoutState.openForm(itemKind) }}
      />
    )
  return (
    <>
      <div
        data-hook={newItemButton.formDataHook}
        onInput={() => checkoutState.ensureFormOpen(itemKind)}
      >
        {form}
      </div>
      {choice.items.length > 0 && (
        <button
          type="button"
          class="pm-clear-button"
          data-hook="cancel-button"
          onClick={() => checkoutState.closeForm(itemKind)}
        >
          Cancel
        </button>
      )}
    </>
  )
}
