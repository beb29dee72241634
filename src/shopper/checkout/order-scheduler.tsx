import { Component, createRef } from 'preact'
import type { OfferedTime, TimeWindow } from '../../client/records/order'
import { modals } from '../../common/modal-service'
import { Alert } from '../../pieces/alert'
import { ChoiceRow } from '../../pieces/choice'
import { DateTimeForm } from '../../pieces/date-time-form'
import { SpinnerIcon } from '../../pieces/spinner'
import { WidgetHeader } from '../../pieces/widget-header'
import { getOneHourWindow, groupByDay, hasSameStart, type ScheduleDay } from './schedule'

export interface SchedulerOptions {
  /** The times that the store offers for delivery or pickup; undefined until they have loaded. */
  times?: readonly OfferedTime[]
  loadError?: string
  retry(): void
  chosen?: Partial<TimeWindow>
  /** Whether the shopper can also pick any other date and hour. */
  allowFutureOrders?: boolean
  /** Whether the store is usually closed at a time. The picker for other dates then warns the shopper. */
  isClosedAt?(time: Date): boolean
  onSelect(window: TimeWindow): void
}

interface OrderSchedulerProps extends SchedulerOptions {
  hide(): void
}

/** Screen on which the shopper chooses the time of an order. */
class OrderScheduler extends Component<OrderSchedulerProps> {
  private readonly content = createRef<HTMLDivElement>()
  /** Whether the screen shows a picker for any date and hour instead of the offered times. */
  private showsTimePicker = false

  private readonly selectTimeWindow = (window: TimeWindow) => {
    this.props.hide()
    this.props.onSelect(window)
  }

  private readonly toggleTimePicker = () => {
    this.showsTimePicker = !this.showsTimePicker
    this.content.current?.scrollTo(0, 0)
  }

  render({ times, allowFutureOrders, hide }: OrderSchedulerProps) {
    return (
      <div class="pm-screen">
        <WidgetHeader
          merchantName="Select date and time:"
          onClose={hide}
          closeLabel="close-schedule-selection"
        />
        <div class="pm-content" ref={this.content}>
          <div class="pm-stack schedule">
            {this.showsTimePicker ? this.renderTimePicker() : this.renderDays(times)}
            {(allowFutureOrders || this.showsTimePicker) && (
              <button
                type="button"
                class="another-future-date pm-clear-button"
                onClick={this.toggleTimePicker}
              >
                {this.showsTimePicker ? 'Or Go Back to Dates List' : 'Or Choose a Future Date'}
              </button>
            )}
          </div>
        </div>
      </div>
    )
  }

  private renderDays(times: OrderSchedulerProps['times']) {
    const { loadError, retry } = this.props
    if (!times && loadError)
      return (
        <Alert>
          {loadError}{' '}
          <button type="button" class="pm-clear-button" onClick={retry}>
            Try again
          </button>
        </Alert>
      )
    if (!times)
      return (
        <div role="status" aria-label="Loading">
          <SpinnerIcon />
        </div>
      )
    const days = groupByDay(times)
    return days.length ? (
      days.map(day => this.renderDay(day))
    ) : (
      <p>The store offers no time right now.</p>
    )
  }

  private renderDay({ title, shortTitle, windows }: ScheduleDay) {
    return (
      <section key={title}>
        <h3 class="pm-primary-alt-color">{title}</h3>
        <ul class="pm-card">
          {windows.map(({ text, window }) => (
            <li key={text}>
              <ChoiceRow
                chosen={hasSameStart(window, this.props.chosen)}
                onClick={() => this.selectTimeWindow(window)}
              >
                <span class="pm-note">{shortTitle}</span> <strong>{text}</strong>
              </ChoiceRow>
            </li>
          ))}
        </ul>
      </section>
    )
  }

  private renderTimePicker() {
    return (
      <div id="advanced-date-picker">
        <DateTimeForm
          isClosedAt={this.props.isClosedAt}
          onTimeSelected={time => this.selectTimeWindow(getOneHourWindow(time))}
        />
      </div>
    )
  }
}

/** Calls `getOptions` each time that the screen is drawn, because the times may still be loading. */
export function openScheduler(getOptions: () => SchedulerOptions) {
  return modals().showModal(
    ({ hide }) => <OrderScheduler {...getOptions()} hide={hide} />,
    'Payment_Schedule',
  )
}
