import { Component, createRef, type FunctionComponent, type LooseInputHTMLAttributes } from 'preact'
import { generateUniqueId } from '../bridge/unique-id'
import { refresh } from '../view/refresh'
import { runLater } from '../view/run-later'
import { type FieldMessages, fieldMessage, type OwnRules } from './field-message'
import { formatWhileTyping } from './format-while-typing'

export interface FieldOption {
  value: string
  text: string
}

export interface FieldProps extends Omit<LooseInputHTMLAttributes, 'pattern'>, OwnRules {
  /** What scripts out there find it by, where that reads like code: people are told its placeholder. */
  label?: string
  value?: string
  onValue(value: string): void
  /** How a text is written that people type or paste in many ways. */
  format?(text: string): string
  /** Makes it a longer text, with so many lines to begin with. */
  rows?: number
  /** Makes it a choice from a list. */
  options?: readonly (string | FieldOption)[]
  messages?: FieldMessages
  /** Why somebody else refused the text that stands there; whoever sets it forgets it on a change. */
  refusal?: string
}

/** A message that came at once would move what the shopper is about to click from under the mouse. */
const CLICK = 150
const WRONG = '[aria-invalid="true"]'

/**
 * Something to fill in. Its rules are the input's own attributes (`required`, `type`, `pattern`,
 * `minLength`, …) and `match`. What is wrong shows once the shopper has been in the field or has
 * tried to send its form.
 */
export class Field extends Component<FieldProps> {
  private readonly element = createRef<HTMLInputElement>()
  private readonly errorId = `pm-field-${generateUniqueId()}`
  private readonly captionId = `${this.errorId}-caption`
  private message?: string
  private wasTouched = false

  override componentDidMount() {
    this.check()
  }

  override componentDidUpdate({ refusal }: FieldProps) {
    this.check()
    // Whoever sent it goes on here, or in the first of several.
    if (this.props.refusal && !refusal && !document.activeElement?.matches(WRONG))
      this.element.current!.focus()
  }

  private readonly check = () => {
    const message = fieldMessage(this.element.current!, this.props, this.props.messages)
    if (message === this.message) return
    this.message = message
    // By itself this field would show the text that it was last given, and so lose a letter.
    refresh()
  }

  private touch = () => {
    this.wasTouched = true
  }

  private left = () => {
    // What has come over it gives the focus back: she has not been through with it.
    if (!this.element.current?.closest('[inert]')) this.touch()
  }

  render(props: FieldProps) {
    const { value = '', onValue, options, match, messages, class: css = '', ...rest } = props
    // Browsers complain about a pattern whose grammar they don't take.
    const { label, pattern, format, refusal, onInput, onBlur, onInvalid, ...attributes } = rest
    const fault = (this.wasTouched && this.message) || refusal
    const isWrong = Boolean(fault)
    const name = options ? 'select' : attributes.rows ? 'textarea' : 'input'
    // All three take the attributes that are given here, and answer in the same way.
    const Control = name as unknown as FunctionComponent<LooseInputHTMLAttributes>
    return (
      <div class={`pm-field ${options ? 'pm-select' : ''} ${css}`}>
        <Control
          {...attributes}
          ref={this.element}
          class={`pm-input ${options && !isOneOf(options, value) ? 'is-blank' : ''}`}
          aria-label={label ?? attributes['aria-label'] ?? attributes.placeholder}
          aria-labelledby={label && this.captionId}
          value={value}
          aria-invalid={isWrong}
          aria-describedby={isWrong ? this.errorId : undefined}
          onInput={event => {
            if (format) formatWhileTyping(event.currentTarget as HTMLInputElement, format)
            onValue(event.currentTarget.value)
            this.check() // Enter may send the form before the next frame
            onInput?.(event)
          }}
          onBlur={event => {
            runLater(CLICK, this.left)
            onBlur?.(event)
          }}
          onInvalid={event => {
            this.touch()
            onInvalid?.(event)
          }}
        >
          {options && <Options options={options} chosen={value} />}
        </Control>
        <span id={this.captionId} class="pm-caption" aria-hidden="true">
          {attributes.placeholder}
        </span>
        <div class="validation" aria-live="polite">
          {isWrong && (
            <div class="validation-errors" id={this.errorId}>
              {fault}
            </div>
          )}
          {attributes.required && <i class={markOf(isWrong, this.message === undefined)} />}
        </div>
      </div>
    )
  }
}

/** How far a field is: a dot to begin with, and a cross only where its message stands. */
function markOf(isWrong: boolean, isRight: boolean) {
  if (isWrong) return 'validation-failure fa fa-times'
  return isRight ? 'validation-success fa fa-check' : 'validation-open'
}

/** Until something is chosen the list shows nothing, or a required one would count as answered. */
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
