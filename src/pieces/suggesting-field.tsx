import { Component, type ComponentChildren, type InputHTMLAttributes, type Ref } from 'preact'

export interface Suggestion {
  key: string
  icon: string
  text: ComponentChildren
  choose(): void
}

interface SuggestingFieldProps extends Omit<InputHTMLAttributes, 'label' | 'value' | 'ref'> {
  /** The field's name, which shows in the field while it is empty. */
  label: string
  text: string
  suggestions: readonly Suggestion[]
  inputRef?: Ref<HTMLInputElement>
  onText(text: string): void
  /** Called when the shopper presses Escape. Has to remove the suggestions. */
  onDismiss(): void
  /** Called for Enter when no suggestion is marked. If it returns false, Enter submits the form. */
  onEnter(): unknown
}

let fieldCount = 0

/** A text field with suggestions below it. Arrow keys mark one, Enter chooses it. */
export class SuggestingField extends Component<SuggestingFieldProps> {
  private readonly id = `pm-suggestions-${++fieldCount}`
  /** The key of the marked suggestion. Its index can change, because more suggestions load. */
  private markedKey?: string
  private hasFocus = false

  private get markedIndex() {
    return this.props.suggestions.findIndex(({ key }) => key === this.markedKey)
  }

  private onKey(event: KeyboardEvent) {
    const { suggestions, onDismiss, onEnter } = this.props
    const { markedIndex } = this
    const next = { ArrowDown: markedIndex + 1, ArrowUp: markedIndex < 0 ? -1 : markedIndex - 1 }[
      event.key
    ]
    const chosen = suggestions[markedIndex]
    if (event.isComposing) return
    if (next !== undefined && suggestions.length)
      this.markedKey = (suggestions[next] ?? suggestions.at(next < 0 ? -1 : 0))?.key
    else if (event.key === 'Enter' && chosen) this.choose(chosen)
    else if (event.key === 'Escape' && suggestions.length) onDismiss()
    else if (event.key !== 'Enter' || onEnter() === false) return
    event.preventDefault()
  }

  private choose(suggestion: Suggestion) {
    this.markedKey = undefined
    suggestion.choose()
  }

  render(props: SuggestingFieldProps) {
    const { label, text, suggestions, inputRef, onText, onDismiss, onEnter, ...attributes } = props
    const { id, markedIndex } = this
    // Suggestions that load after the shopper has left the field would cover the next fields.
    const isOpen = this.hasFocus && suggestions.length > 0
    return (
      <>
        <input
          aria-label={label}
          placeholder={label}
          {...attributes}
          ref={inputRef}
          class="pm-input"
          type="text"
          role="combobox"
          aria-expanded={isOpen}
          aria-controls={id}
          aria-activedescendant={markedIndex < 0 ? undefined : `${id}-${markedIndex}`}
          aria-autocomplete="list"
          autocomplete="off"
          value={text}
          onInput={event => {
            this.markedKey = undefined
            onText(event.currentTarget.value)
          }}
          onKeyDown={event => this.onKey(event)}
          onFocus={() => {
            this.hasFocus = true
          }}
          onBlur={() => {
            this.hasFocus = false
            this.markedKey = undefined
          }}
        />
        <div
          id={id}
          class="address-list pm-drop"
          role="listbox"
          aria-label={label}
          hidden={!isOpen}
        >
          {suggestions.map((suggestion, position) => (
            <button
              key={suggestion.key}
              id={`${id}-${position}`}
              type="button"
              role="option"
              tabIndex={-1}
              aria-selected={position === markedIndex}
              // Keeps the focus in the field. Otherwise the list would close before the click.
              onMouseDown={event => event.preventDefault()}
              onClick={() => this.choose(suggestion)}
            >
              <i class={`fa ${suggestion.icon} fa-small`} />
              <span>{suggestion.text}</span>
            </button>
          ))}
        </div>
      </>
    )
  }
}
