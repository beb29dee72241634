import { Component } from 'preact'

interface TimeSchedulerProps {
  /** Told when the shopper's hour begins. */
  onTimeSelected?(time: Date): void
}

/** A free choice of day and hour, for stores that take orders far ahead. */
export class TimeScheduler extends Component<TimeSchedulerProps> {
  private text = written(nextHour())

  private get time() {
    return new Date(this.text)
  }

  private get isAhead() {
    return this.time > new Date()
  }

  render() {
    const { isAhead } = this
    return (
      <form
        class="pm-form time-scheduler"
        onSubmit={event => {
          event.preventDefault()
          // Enter may come before the next frame: what was typed last counts, not what was drawn.
          if (this.isAhead) this.props.onTimeSelected?.(this.time)
        }}
      >
        <label>
          Date and time
          <input
            class="pm-input"
            type="datetime-local"
            step={900}
            min={`${written(new Date()).slice(0, 10)}T00:00`}
            value={this.text}
            onInput={event => {
              this.text = event.currentTarget.value
            }}
          />
        </label>
        {!isAhead && (
          <p class="validation-errors" role="alert">
            Please choose a time that is still to come.
          </p>
        )}
        <button type="submit" class="pm-btn" disabled={!isAhead}>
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

/** As the browser's own field has it, on the shopper's clock: "2024-03-07T17:00". */
function written(time: Date): string {
  const onClock = new Date(+time - time.getTimezoneOffset() * 60_000)
  return onClock.toISOString().slice(0, 16)
}
