import { Component, type ComponentChildren } from 'preact'

interface StepperProps {
  /** What is counted, for the buttons' names: "Decrease Rosé Quantity". */
  name?: string
  /** The buttons' whole names, for what is no quantity. */
  labels?: readonly [less: string, more: string]
  value: number
  onStep(value: number, by: 1 | -1): void
  /** Its limits, and why it goes no further. The least is 1 unless given. */
  least?: number
  most?: number
  leastHint?: string
  mostHint?: string
  /** Takes the number's place, like a list to choose it from. */
  children?: ComponentChildren
}

/**
 * How many. A button at its limit can still be reached, to say why it does nothing: for the most
 * that hint stays, because nobody guesses it.
 */
export class Stepper extends Component<StepperProps> {
  private asksForLess = false
  /** With all taps so far: on a busy phone the next one comes before the last one is drawn. */
  private value = 0

  private button(by: 1 | -1, limit: number) {
    const { name, labels, onStep } = this.props
    const isAtLimit = () => this.value * by >= limit * by
    const counts = [by < 0 ? 'Decrease' : 'Increase', name, 'Quantity'].filter(Boolean)
    const label = labels?.[by < 0 ? 0 : 1] ?? counts.join(' ')
    const ask = (asks: boolean) => () => {
      if (by < 0) this.asksForLess = asks
    }
    return (
      <button
        type="button"
        class="pm-icon-button"
        aria-label={label}
        aria-disabled={isAtLimit()}
        onClick={() => {
          if (isAtLimit()) return
          this.value += by
          onStep(this.value, by)
        }}
        onPointerEnter={ask(true)}
        onPointerLeave={ask(false)}
        onFocus={ask(true)}
        onBlur={ask(false)}
      >
        <i class={`fa fa-small ${by < 0 ? 'fa-minus' : 'fa-plus'}`} />
      </button>
    )
  }

  render({ value, least = 1, most = Infinity, leastHint, mostHint, children }: StepperProps) {
    this.value = value
    const hint = value >= most ? mostHint : value <= least && this.asksForLess && leastHint
    return (
      <>
        <div class="pm-stepper" translate={false}>
          {this.button(-1, least)}
          {children ?? <output>{value}</output>}
          {this.button(1, most)}
        </div>
        {(leastHint || mostHint) && (
          <p class="pm-stepper-hint" role="status">
            {hint}
          </p>
        )}
      </>
    )
  }
}
