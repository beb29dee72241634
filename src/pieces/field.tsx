import { Component, createRef, type InputHTMLAttributes } from 'preact'
import { later } from '../view/later'
import { type FieldMessages, fieldMessage } from './field-message'

type FieldProps = InputHTMLAttributes & {
  value?: string
  onValue(value: string): void
  /** The text that this one has to repeat. */
  match?: string
  messages?: FieldMessages
}

/** A message that came at once would move what the shopper is about to click from under the mouse. */
const CLICK = 150

/**
 * One line to fill in. Its rules are the input's own attributes (`required`, `type`, `pattern`,
 * `minlength`, …) and `match`. What is wrong shows once the shopper has been in the field or has
 * tried to send its form, and only for fields that have to be filled in.
 */
export class Field extends Component<FieldProps> {
  private readonly input = createRef<HTMLInputElement>()
  private message?: string
  private wasTouched = false

  override componentDidMount() {
    this.check()
  }

  override componentDidUpdate() {
    this.check()
  }

  private check() {
    const { match, value, messages } = this.props
    const input = this.input.current!
    input.setCustomValidity(match === undefined || match === (value ?? '') ? '' : 'match')
    const message = fieldMessage(input, messages)
    if (message === this.message) return
    this.message = message
    this.forceUpdate()
  }

  private touch = () => {
    this.wasTouched = true
  }

  render(props: FieldProps) {
    const { value, onValue, match, messages, class: css = '', ...attributes } = props
    const isWrong = this.wasTouched && this.message !== undefined
    const errorId = `${attributes.name}-errors`
    return (
      <div class={`pm-field ${css}`}>
        <input
          {...attributes}
          ref={this.input}
          class="pm-input"
          value={value ?? ''}
          aria-invalid={isWrong}
          aria-describedby={isWrong ? errorId : undefined}
          onInput={event => onValue(event.currentTarget.value)}
          onBlur={() => later(CLICK, this.touch)}
          onInvalid={this.touch}
        />
        <span class="pm-caption" aria-hidden="true">
          {attributes.placeholder}
        </span>
        {attributes.required && (
          <div class="validation" aria-live="polite">
            {isWrong && (
              <div class="validation-errors" id={errorId}>
                {this.message}
              </div>
            )}
            {this.message === undefined && <i class="validation-success fa fa-check" />}
          </div>
        )}
      </div>
    )
  }
}
