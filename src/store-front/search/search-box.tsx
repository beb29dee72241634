import { Component, createRef } from 'preact'
import { FixedAriaLabelButton } from '../../pieces/fixed-aria-label-button'
import { SpinnerIcon } from '../../pieces/spinner'
import { decodePercentEscapes } from '../../tools/decode-percent-escapes'
import { type SearchFieldHost, SearchFieldState } from './search-field-state'

interface SearchBoxProps extends SearchFieldHost {
  /** The text of the current search. It comes from a URL, so it may have escapes like "%20". */
  searchInput?: string
  /** Whether the results have loaded. If this is false, the box shows a spinner. */
  searchFinished?: boolean
  /** If given, an empty search box has a button that closes it. */
  onClose?(): void
}

/** The id, the label and the `data-hook` of the search field. */
const INPUT_NAME = 'search-box-input'

/** The search field. It tells the page what the shopper types, and the page does the search. */
export class SearchBox extends Component<SearchBoxProps> {
  private readonly input = createRef<HTMLInputElement>()
  private readonly fieldState = new SearchFieldState(() => this.props)
  private lastTextFromPage?: string

  override componentWillUnmount() {
    this.fieldState.cancelPending()
  }

  /** Shows a new text from the page, unless the shopper has just typed this text here. */
  private showTextFromPage() {
    const { searchInput = '' } = this.props
    if (searchInput === this.lastTextFromPage) return
    this.lastTextFromPage = searchInput
    const text = decodePercentEscapes(searchInput)
    if (text !== this.fieldState.lastTextSentToPage) this.fieldState.text = text
  }

  private readonly acceptSuggestion = () => {
    this.fieldState.acceptSuggestion()
    const input = this.input.current!
    // Changes the field at once: the shopper may type the next letter before the field is drawn again.
    input.value = this.fieldState.text
    input.focus()
  }

  private clearOrClose() {
    const { onClose } = this.props
    if (onClose && !this.fieldState.text) onClose()
    else this.fieldState.clear()
  }

  private readonly onKey = (event: KeyboardEvent) => {
    if (event.isComposing) return
    if (event.key === 'Tab' && !event.shiftKey && this.fieldState.suggestion)
      this.acceptSuggestion()
    else if (event.key === 'Escape') this.clearOrClose()
    else return
    event.preventDefault()
  }

  render({ searchFinished, onClose }: SearchBoxProps) {
    this.showTextFromPage()
    const { fieldState } = this
    return (
      // biome-ignore lint/a11y/useSemanticElements: browsers of 2022 do not know <search>
      <form
        id="pm-search-box"
        class="search-box"
        role="search"
        onSubmit={event => {
          event.preventDefault()
          fieldState.search()
        }}
      >
        <i class="fa fa-search" />
        <span id={`${INPUT_NAME}-name`} hidden>
          Search
        </span>
        <input
          ref={this.input}
          id={INPUT_NAME}
          class="pm-input"
          type="search"
          aria-label={INPUT_NAME}
          aria-labelledby={`${INPUT_NAME}-name`}
          data-hook={INPUT_NAME}
          placeholder="Search something..."
          autocomplete="off"
          enterkeyhint="search"
          value={fieldState.text}
          onInput={event => fieldState.onType(event.currentTarget.value)}
          onKeyDown={this.onKey}
        />
        {fieldState.suggestion && (
          <span class="search-completion" aria-hidden="true">
            <span>{fieldState.text}</span>
            <button
              type="button"
              tabIndex={-1}
              data-hook="search-box-suggestion"
              onClick={this.acceptSuggestion}
            >
              {fieldState.suggestion}
            </button>
          </span>
        )}
        <span class="search-box-end">
          {this.renderSpinnerOrButton(searchFinished === false, onClose)}
        </span>
      </form>
    )
  }

  private renderSpinnerOrButton(isBusy: boolean, onClose?: () => void) {
    if (isBusy)
      return (
        <span data-hook="search-box-spinner">
          <SpinnerIcon />
        </span>
      )
    const [name, text, onButtonClick] = this.fieldState.text
      ? ['clear', 'Clear', () => this.fieldState.clear()]
      : ['close', 'Close', onClose]
    return (
      onButtonClick && (
        <FixedAriaLabelButton
          key={name}
          fixedAriaLabel={`search-box-${name}`}
          data-hook={`search-box-${name}-button`}
          class="pm-icon-button"
          icon="fa-times"
          iconOnly
          onClick={onButtonClick}
        >
          {text}
        </FixedAriaLabelButton>
      )
    )
  }
}
