/*
 * Lets the shopper pick a day and an hour and reports them as one `Date`. The two fields keep
 * their texts in `day` and `hour`; `time` joins them at each draw and is undefined unless the
 * result lies ahead. That one value controls the message, the button and what a submit reports.
 */
import { Component } from 'preact'

interface TimeSchedulerProps {
  /** Told when the shopper's hour begins. */
  onTimeSelected?(time: Date): void
}

/** A free choice of day and hour, for stores that take orders far ahead. */
export class TimeScheduler extends Component<TimeSchedulerProps> {
  /**
   * Limits the date field only. An earlier hour of today is caught by `time`.
   */
  private readonly today = written(new Date()).slice(0, 10)
  private day = written(nextHour()).slice(0, 10)
  private hour = written(nextHour()).slice(11)

  private get time(): Date | undefined {
    // A text without a zone is read on the shopper's clock. An emptied field gives an invalid
    // date, for which the comparison is false, so the result is undefined.
    const time = new Date(`${this.day}T${this.hour}`)
    return time > new Date() ? time : undefined
  }

  render() {
    const { time } = this
    return (
      <form
        class="pm-form time-scheduler"
        onSubmit={event => {
          // Without this the browser would send the form and load a page.
          event.preventDefault()
          if (time) this.props.onTimeSelected?.(time)
        }}
      >
        <label>
          Date
          <input
            class="pm-input"
            type="date"
            min={this.today}
            value={this.day}
            onInput={event => {
              this.day = event.currentTarget.value
            }}
          />
        </label>
        <label>
          Time
          <input
            class="pm-input"
            type="time"
            step={900}
            value={this.hour}
            onInput={event => {
              this.hour = event.currentTarget.value
            }}
          />
        </label>
        {!time && <p class="validation-errors">Please choose a time that is still to come.</p>}
        <button type="submit" class="pm-btn" disabled={!time}>
          Set
        </button>
      </form>
    )
  }
}

function nextHour(): Date {
  const time = new Date()
  // `setHours` carries over: 16:20 becomes 17:00, and 23:40 becomes 0:00 on the next day, which is
  // why `day` starts from this time too.
  time.setHours(time.getHours() + 1, 0, 0, 0)
  return time
}

/** As the browser's own fields have it, on the shopper's clock: "2024-03-07T17:00". */
function written(time: Date): string {
  // `toISOString` writes UTC, so the time is first moved by the offset. At an offset of 300
  // minutes, 17:00 local is 22:00 UTC; minus 300 minutes it reads 17:00.
  const onClock = new Date(+time - time.getTimezoneOffset() * 60_000)
  return onClock.toISOString().slice(0, 16)
}
