/*
 * Shows the chosen option of a product as one line and, when there are at least two options, a row
 * of buttons to change it. A click on a button stores the option in the component's own props and
 * then calls both callbacks with it. Each time the row of buttons appears, it scrolls to the
 * chosen one as soon as it is visible.
 */
import { Component } from 'preact'
import type { ProductOptionRecord } from '../../client/records/product'
import { optionParamsHandlerService as texts } from '../../models/option-texts'
import { FixedAriaLabelButton } from '../../pieces/fixed-aria-label-button'
import { waitUntilVisible } from '../../pieces/wait-until-visible'
import { sameId } from '../../tools/same-id'
import { ProductOptionLabel } from './product-option-label'

interface OptionsContainerProps {
  options?: ProductOptionRecord[]
  /**
   * Matched to `options` by `option_id`, so it can be another object than the one in the list.
   */
  selectedOption?: ProductOptionRecord
  /** If the product has only one option, hides its size. The vintage and the availability still show. */
  hideSingleOption?: boolean
  optionSelectedCallback?(option: ProductOptionRecord): void
  /** The custom element turns this call into the DOM event `optionSelected`. */
  optionSelected?(option: ProductOptionRecord): void
}

/** The chosen option, and a button for each option of the product. */
export class ProductOptionsContainer extends Component<OptionsContainerProps> {
  /**
   * A plain field, not Preact state: setting it doesn't schedule a render by itself.
   */
  private showsOptions = true

  private choose(option: ProductOptionRecord) {
    // Set before the callbacks run, so a `selectedOption` that a handler sets in response isn't
    // overwritten here.
    this.props.selectedOption = option
    this.props.optionSelectedCallback?.(option)
    this.props.optionSelected?.(option)
  }

  render({ options = [], selectedOption, hideSingleOption }: OptionsContainerProps) {
    // With two or more options `hideSingleOption` has no effect, because the size tells them
    // apart.
    const isChoice = options.length > 1
    return (
      <div class="product-options">
        <ProductOptionLabel
          option={selectedOption}
          hideSingleOption={hideSingleOption && !isChoice}
        >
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
        </ProductOptionLabel>
        {isChoice && this.showsOptions && (
          <div class="option-tabs pm-swipe" ref={scrollToChosen}>
            {options.map(option => (
              <OptionTab
                key={option.option_id}
                option={option}
                isChosen={sameId(option.option_id, selectedOption?.option_id)}
                onChoose={() => this.choose(option)}
              />
            ))}
          </div>
        )}
      </div>
    )
  }
}

/** Shows the chosen option, which can be behind many others. */
function scrollToChosen(tabs: HTMLElement | null) {
  // Preact calls a ref with null when the row goes away. The function stays the same between
  // renders, so Preact doesn't call it again in each render, which would undo the shopper's own
  // scrolling.
  if (!tabs) return
  // Until the tabs are visible, they have no size.
  void waitUntilVisible(tabs).then(() => {
    const chosen = tabs.querySelector<HTMLElement>('.chosen')
    if (!chosen) return
    // Subtracting the row's own offset gives the position inside the row. With a row at 20 that is
    // 300 wide, and a chosen button at 420 that is 100 wide, `right` is 500 and `left` is 216. The
    // button then ends 16 pixels before the row's right edge. A negative result scrolls to 0.
    const right = chosen.offsetLeft + chosen.offsetWidth - tabs.offsetLeft
    const bottom = chosen.offsetTop + chosen.offsetHeight - tabs.offsetTop
    const left = right + 16 - tabs.clientWidth
    tabs.scrollTo({ left, top: bottom + 8 - tabs.clientHeight, behavior: 'instant' })
  })
}

interface OptionTabProps {
  option: ProductOptionRecord
  isChosen: boolean
  onChoose(): void
}

function OptionTab({ option, isChosen, onChoose }: OptionTabProps) {
  // Empty parts are left out below, so an option without a vintage reads "750ml, Bottle".
  const parts = [texts.getHumanizedSize(option), texts.getVintage(option), texts.getUnit(option)]
  return (
    <FixedAriaLabelButton
      fixedAriaLabel="Product Option"
      class={`pm-choice ${isChosen ? 'chosen pm-border-primary-alt' : ''}`}
      aria-pressed={isChosen}
      onClick={onChoose}
    >
      {parts.filter(Boolean).join(', ')}
      <small>{texts.getAvailabilityStatus(option)}</small>
    </FixedAriaLabelButton>
  )
}
