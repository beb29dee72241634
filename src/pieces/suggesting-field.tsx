import { Component, type ComponentChildren, type InputHTMLAttributes, type Ref } from 'preact'

export interface Suggestion {
  key: string
  icon: string
  text: ComponentChildren
  choose(): void
}

interface SuggestingFieldProps extends Omit<InputHTMLAttributes, 'label' | 'value'> {
  /** What the field is called; it stands in it while it is empty. */
  label: string
  text: string
  suggestions: readonly Suggestion[]
  inputRef?: Ref<HTMLInputElement>
  onText(text: string): void
  /** Escape: what is suggested is not meant. */
  onDismiss(): void
  /** Enter without a marked suggestion. False leaves the key to the form around the field. */
  onEnter(): unknown
}

let fields = 0

/** A field that offers below it what may be meant. */
export class SuggestingField extends Component<SuggestingFieldProps> {
  private readonly id = `pm-suggestions-${++fields}`
  /** Its key: others may come meanwhile. */
  private marked?: string
  private hasFocus = false

  private get position() {
    return this.props.suggestions.findIndex(({ key }) => key === this.marked)
  }

  private onKey(event: KeyboardEvent) {
    const { suggestions, onDismiss, onEnter } = this.props
    const { position } = this
    const next = { ArrowDown: position + 1, ArrowUp: position < 0 ? -1 : position - 1 }[event.key]
    const chosen = suggestions[position]
    if (event.isComposing) return
    if (next !== undefined && suggestions.length)
      this.marked = (suggestions[next] ?? suggestions.at(next < 0 ? -1 : 0))?.key
    else if (event.key === 'Enter' && chosen) this.choose(chosen)
    else if (event.key === 'Escape' && suggestions.length) onDismiss()
    else if (event.key !== 'Enter' || onEnter() === false) return
    event.preventDefault()
  }

  private choose(suggestion: Suggestion) {
    this.marked = undefined
    suggestion.choose()
  }

  render(props: SuggestingFieldProps) {
    const { label, text, suggestions, inputRef, onText, onDismiss, onEnter, ...attributes } = props
    const { id, position: marked } = this
    // What comes after she has gone on would cover the next fields.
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
          aria-activedescendant={marked < 0 ? undefined : `${id}-${marked}`}
          aria-autocomplete="list"
          autocomplete="off"
          value={text}
          onInput={event => {
            this.marked = undefined
            onText(event.currentTarget.value)
          }}
          onKeyDown={event => this.onKey(event)}
          onFocus={() => {
            this.hasFocus = true
          }}
          onBlur={() => {
            this.hasFocus = false
            this.marked = undefined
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
              aria-selected={position === marked}
              // The field keeps the focus, or the list would be gone before the click.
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
