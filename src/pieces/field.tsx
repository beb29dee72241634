import { Component, createRef, type FunctionComponent, type LooseInputHTMLAttributes } from 'preact'
import { generateUniqueId } from '../bridge/unique-id'
import { redraw } from '../view/redraw'
import { runLater } from '../view/run-later'
import { formatKeepingCaret } from './format-keeping-caret'
import { type FieldMessages, type TextRules, validateField } from './validate-field'

export interface FieldOption {
  value: string
  text: string
}

export interface FieldProps extends Omit<LooseInputHTMLAttributes, 'pattern' | 'ref'>, TextRules {
  /**
   * Never change this `aria-label`: merchants' scripts find the field by it. Shoppers see and hear the
   * `placeholder` instead.
   */
  fixedAriaLabel?: string
  value?: string
  onValue(value: string): void
  /** Formats the text while the shopper types, like a card number. */
  format?(text: string): string
  /** Makes the field a text area, which at first has this many lines. */
  rows?: number
  /** Makes the field a select. */
  options?: readonly (string | FieldOption)[]
  errorMessages?: FieldMessages
  /** Why the backend has refused the text. Clear this when the shopper changes the text. */
  backendError?: string
}

/**
 * In ms: how long the error message waits after the shopper has left the field. Without this delay, the
 * message could move the button that the shopper is about to click.
 */
const MESSAGE_DELAY_MS = 150
const INVALID_SELECTOR = '[aria-invalid="true"]'

/**
 * An input, a text area or a select, with its caption and its error message. Rules for the text are given as in
 * HTML: `required`, `pattern`, `minLength`.
 */
export class Field extends Component<FieldProps> {
  private readonly element = createRef<HTMLInputElement>()
  private readonly errorId = `pm-field-${generateUniqueId()}`
  private readonly captionId = `${this.errorId}-caption`
  private message?: string
  /** Whether the shopper has left the field or has tried to send its form. Only then `message` shows. */
  private isTouched = false

  override componentDidMount() {
    this.updateMessage()
  }

  override componentDidUpdate({ backendError }: FieldProps) {
    this.updateMessage()
    // The first field whose text the backend has refused gets the focus.
    if (
      this.props.backendError &&
      !backendError &&
      !document.activeElement?.matches(INVALID_SELECTOR)
    )
      this.element.current!.focus()
  }

  private readonly updateMessage = () => {
    const message = validateField(this.element.current!, this.props, this.props.errorMessages)
    if (message === this.message) return
    this.message = message
    // Draws the whole page, because this field gets its `value` from the form around it. If only the field
    // were drawn, its old `value` would replace what the shopper has just typed.
    redraw()
  }

  private markTouched = () => {
    this.isTouched = true
  }

  private markTouchedUnlessInert = () => {
    // If a layer has covered the field, the shopper hasn't finished typing there: the field gets the focus
    // back when the layer closes.
    if (!this.element.current?.closest('[inert]')) this.markTouched()
  }

  render(props: FieldProps) {
    const {
      value = '',
      onValue,
      options,
      textToRepeat,
      errorMessages,
      class: className = '',
      ...rest
    } = props
    // The input doesn't get the `pattern`, which `validateField` checks. Browsers have stricter rules for
    // regular expressions there, and would report errors.
    const {
      fixedAriaLabel,
      pattern,
      format,
      backendError,
      onInput,
      onBlur,
      onInvalid,
      ...attributes
    } = rest
    const error = (this.isTouched && this.message) || backendError
    const isInvalid = Boolean(error)
    const name = options ? 'select' : attributes.rows ? 'textarea' : 'input'
    // The compiler can't know that inputs, text areas and selects all take these attributes.
    const Control = name as unknown as FunctionComponent<LooseInputHTMLAttributes>
    return (
      <div class={`pm-field ${options ? 'pm-select' : ''} ${className}`}>
        <Control
          {...attributes}
          ref={this.element}
          class={`pm-input ${options && !isOneOf(options, value) ? 'is-blank' : ''}`}
          aria-label={fixedAriaLabel ?? attributes['aria-label'] ?? attributes.placeholder}
          aria-labelledby={fixedAriaLabel && this.captionId}
          value={value}
          aria-invalid={isInvalid}
          aria-describedby={isInvalid ? this.errorId : undefined}
          onInput={event => {
            if (format) formatKeepingCaret(event.currentTarget as HTMLInputElement, format)
            onValue(event.currentTarget.value)
            // Checked at once, because Enter can send the form before the next drawing.
            this.updateMessage()
            onInput?.(event)
          }}
          onBlur={event => {
            runLater(MESSAGE_DELAY_MS, this.markTouchedUnlessInert)
            onBlur?.(event)
          }}
          onInvalid={event => {
            this.markTouched()
            onInvalid?.(event)
          }}
        >
          {options && <Options options={options} chosen={value} />}
        </Control>
        <span id={this.captionId} class="pm-caption" aria-hidden="true">
          {attributes.placeholder}
        </span>
        <div class="validation" aria-live="polite">
          {isInvalid && (
            <div class="validation-errors" id={this.errorId}>
              {error}
            </div>
          )}
          {attributes.required && <i class={statusIcon(isInvalid, this.message === undefined)} />}
        </div>
      </div>
    )
  }
}

/** A required field's icon: a dot until the field is filled in, then a check mark, or a cross for an error. */
function statusIcon(isInvalid: boolean, isValid: boolean) {
  if (isInvalid) return 'validation-failure fa fa-times'
  return isValid ? 'validation-success fa fa-check' : 'validation-open'
}

/**
 * Until the shopper has chosen, a hidden empty option is selected. Otherwise the browser would select the
 * first real option, and a required field would count as filled in.
 */
function Options({
  options,
  chosen,
}: {
  options: NonNullable<FieldProps['options']>
  chosen: string
}) {
  return (
    <>
      {!isOneOf(options, chosen) && <option value="" hidden />}
      {options.map(asOption).map(({ value, text }) => (
        <option key={value} value={value}>
          {text}
        </option>
      ))}
    </>
  )
}

function isOneOf(options: NonNullable<FieldProps['options']>, chosen: string) {
  return options.some(option => asOption(option).value === chosen)
}

function asOption(option: string | FieldOption): FieldOption {
  return typeof option === 'string' ? { value: option, text: option } : option
}
