import { Component, type ComponentChildren } from 'preact'

interface StepperProps {
  /** What is counted, like "Rosé". Screen readers say it with the buttons: "Decrease Rosé Quantity". */
  itemName?: string
  /** The full names of both buttons, if the number isn't a quantity. */
  labels?: readonly [less: string, more: string]
  value: number
  onStep(value: number, by: 1 | -1): void
  /** The lowest number (1 by default) and the highest, and the hints that explain these limits. */
  min?: number
  max?: number
  minHint?: string
  maxHint?: string
  /** Replaces the number between the buttons, for example by a drop-down list of all numbers. */
  children?: ComponentChildren
}

/**
 * Buttons that change a number. The minus button can get the focus even at the lowest number, and then shows
 * `minHint`. At the highest number, `maxHint` always shows, because shoppers can't guess that limit.
 */
export class Stepper extends Component<StepperProps> {
  /** `minHint` shows only while the pointer or the focus is on the minus button. */
  private showsMinHint = false
  /** The number with all taps so far, even if the page doesn't show the last tap yet. */
  private value = 0

  private renderButton(by: 1 | -1, limit: number) {
    const { itemName, labels, onStep } = this.props
    const isAtLimit = () => this.value * by >= limit * by
    const words = [by < 0 ? 'Decrease' : 'Increase', itemName, 'Quantity'].filter(Boolean)
    const label = labels?.[by < 0 ? 0 : 1] ?? words.join(' ')
    const showMinHint = (isShown: boolean) => () => {
      if (by < 0) this.showsMinHint = isShown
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
        onPointerEnter={showMinHint(true)}
        onPointerLeave={showMinHint(false)}
        onFocus={showMinHint(true)}
        onBlur={showMinHint(false)}
      >
        <i class={`fa fa-small ${by < 0 ? 'fa-minus' : 'fa-plus'}`} />
      </button>
    )
  }

  render({ value, min = 1, max = Infinity, minHint, maxHint, children }: StepperProps) {
    this.value = value
    const hint = value >= max ? maxHint : value <= min && this.showsMinHint && minHint
    return (
      <>
        <div class="pm-stepper" translate={false}>
          {this.renderButton(-1, min)}
          {children ?? <output>{value}</output>}
          {this.renderButton(1, max)}
        </div>
        {(minHint || maxHint) && (
          <p class="pm-stepper-hint" role="status">
            {hint}
          </p>
        )}
      </>
    )
  }
}
