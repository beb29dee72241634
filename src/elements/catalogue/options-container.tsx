/*
 * Shows the chosen option under a label and, if there are at least two options, a row of tabs to
 * choose another one. The choice comes from two sides: the page sets `selectedOption`, and a tap
 * on a tab goes through `choose`, which stores the option and then reports it to the page.
 * `render` decides which side counts.
 */
import { Component } from 'preact'
import type { ProductOptionRecord } from '../../client/records/product'
import { optionParamsHandlerService as texts } from '../../models/option-texts'
import { sameId } from '../../tools/same-id'
import { OptionLabel } from './option-label'

interface OptionsContainerProps {
  options?: ProductOptionRecord[]
  selectedOption?: ProductOptionRecord
  hideSingleOption?: boolean
  optionSelectedCallback?(option: ProductOptionRecord): void
  optionSelected?(option: ProductOptionRecord): void
}

/** The chosen option, and the others to choose from. */
export class OptionsContainer extends Component<OptionsContainerProps> {
  private showsOptions = true
  /**
   * The `selectedOption` that the page set last. It is kept apart from `chosen`, so that a tap
   * doesn't look like a change by the page.
   */
  private host?: ProductOptionRecord
  private chosen?: ProductOptionRecord

  private choose(option: ProductOptionRecord) {
    this.chosen = option
    this.props.optionSelectedCallback?.(option)
    this.props.optionSelected?.(option)
  }

  render({ options = [], selectedOption, hideSingleOption }: OptionsContainerProps) {
    // Compares the objects themselves, so a new object takes effect even with the same
    // `option_id`. If the page sets A and the shopper taps B, B stays chosen while the page still
    // passes A. Once the page passes another object, or undefined, that replaces B.
    if (selectedOption !== this.host) {
      this.host = selectedOption
      this.chosen = selectedOption
    }
    const { chosen } = this
    // With one option or none, there are no tabs and no button to hide them. `hideSingleOption`
    // has an effect only then.
    const isChoice = options.length > 1
    return (
      <div class="product-options">
        <OptionLabel option={chosen} hideSingleOption={hideSingleOption && !isChoice}>
          {isChoice && (
            <button
              type="button"
              class="pm-clear-button"
              aria-expanded={this.showsOptions}
              onClick={() => {
                this.showsOptions = !this.showsOptions
              }}
            >
              {this.showsOptions ? 'Hide more options' : 'Show more options'}
            </button>
          )}
        </OptionLabel>
        {isChoice && this.showsOptions && (
          <div class="option-tabs pm-swipe">
            {options.map(option => (
              <OptionTab
                key={option.option_id}
                option={option}
                isChosen={sameId(option.option_id, chosen?.option_id)}
                onChoose={() => this.choose(option)}
              />
            ))}
          </div>
        )}
      </div>
    )
  }
}

interface OptionTabProps {
  option: ProductOptionRecord
  isChosen: boolean
  onChoose(): void
}

function OptionTab({ option, isChosen, onChoose }: OptionTabProps) {
  // Empty parts drop out before the join, so an option without a vintage gets no stray comma.
  const parts = [texts.getHumanizedSize(option), texts.getVintage(option), texts.getUnit(option)]
  return (
    <button
      type="button"
      class={`pm-choice ${isChosen ? 'chosen pm-border-primary-alt' : ''}`}
      aria-pressed={isChosen}
      onClick={onChoose}
    >
      {parts.filter(Boolean).join(', ')}
      <small>{texts.getAvailabilityStatus(option)}</small>
    </button>
  )
}
