import { Component, type ComponentChildren } from 'preact'
import { CurrentChoice, type CurrentChoiceProps } from './current-choice'

interface ChoiceOrFormProps<Item> extends Omit<CurrentChoiceProps<Item>, 'more'> {
  /** The way to the form, and what scripts out there find both by. */
  more: { text: string; hook: string; formHook: string }
  form(onSaved: () => void): ComponentChildren
}

/** One of what the shopper has already, or a new one. Whoever has none finds the form at once. */
export class ChoiceOrForm<Item> extends Component<ChoiceOrFormProps<Item>> {
  private isAdding = false

  private readonly leaveForm = () => {
    this.isAdding = false
  }

  render({ more, form, ...choice }: ChoiceOrFormProps<Item>) {
    const hasNone = !choice.items.length && !choice.current
    if (!hasNone && !this.isAdding)
      return (
        <CurrentChoice
          {...choice}
          more={{
            ...more,
            onChoose: () => {
              this.isAdding = true
            },
          }}
        />
      )
    return (
      <>
        <div data-hook={more.formHook}>{form(this.leaveForm)}</div>
        {!hasNone && (
          <button
            type="button"
            class="pm-clear-button"
            data-hook="cancel-button"
            onClick={this.leaveForm}
          >
            Cancel
          </button>
        )}
      </>
    )
  }
}
