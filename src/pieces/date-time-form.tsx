import { Component } from 'preact'

interface DateTimeFormProps {
  onTimeSelected?(time: Date): void
  /** Whether to warn the shopper that the store is closed at a time. The shopper can still choose it. */
  isClosedAt?(time: Date): boolean
}

/** A form for any future day and hour, for stores that take orders far ahead. */
export class DateTimeForm extends Component<DateTimeFormProps> {
  private text = toInputValue(nextHour())

  private get time() {
    return new Date(this.text)
  }

  private get isInFuture() {
    return this.time > new Date()
  }

  render() {
    const { isInFuture } = this
    return (
      <form
        class="pm-form time-scheduler"
        // iPhones offer every minute, whatever the step is, and the browser would then refuse to send the form.
        noValidate
        onSubmit={event => {
          event.preventDefault()
          // Enter can send the form before the button shows as disabled, so the time is checked again.
          if (this.isInFuture) this.props.onTimeSelected?.(this.time)
        }}
      >
        <label>
          Date and time
          <input
            class="pm-input"
            type="datetime-local"
            step={900}
            min={`${toInputValue(new Date()).slice(0, 10)}T00:00`}
            value={this.text}
            onInput={event => {
              this.text = event.currentTarget.value
            }}
          />
        </label>
        {!isInFuture && (
          <p class="validation-errors" role="alert">
            Please choose a time that is still to come.
          </p>
        )}
        {isInFuture && this.props.isClosedAt?.(this.time) && (
          <p class="validation-errors" role="alert">
            The store is usually closed at this time. Please ask the store before you choose it.
          </p>
        )}
        <button type="submit" class="pm-btn" disabled={!isInFuture}>
          Set
        </button>
      </form>
    )
  }
}

function nextHour(): Date {
  const time = new Date()
  time.setHours(time.getHours() + 1, 0, 0, 0)
  return time
}

/** A time as the value of a `datetime-local` input, in the shopper's time zone: "2024-03-07T17:00". */
function toInputValue(time: Date): string {
  const shifted = new Date(+time - time.getTimezoneOffset() * 60_000)
  return shifted.toISOString().slice(0, 16)
}
