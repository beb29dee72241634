import { Component } from 'preact'
import type { OrderExtra } from '../../client/records/order'
import { Checkbox } from '../../pieces/checkbox'
import { sameContent } from '../../tools/same-content'
import { getOrderExtras } from './order-extras'

interface OrderOptionsProps {
  /** The extras that the store offers for this order. */
  options: readonly OrderExtra[]
  chosen: readonly OrderExtra[]
  onOptionsChange(chosen: OrderExtra[]): void
}

/**
 * Checkboxes for the extras of an order, like gift wrapping. If the store no longer offers a ticked extra,
 * the order doesn't contain it: the shopper couldn't see or untick it.
 */
export class OrderOptions extends Component<OrderOptionsProps> {
  override componentDidMount() {
    this.reportChosen()
  }

  override componentDidUpdate() {
    this.reportChosen()
  }

  /** Calls `onOptionsChange` if other extras than before will be ordered. */
  private reportChosen(chosen = this.props.chosen) {
    const ordered = getOrderExtras(this.props.options, chosen)
    if (!sameContent(ordered, this.props.chosen)) this.props.onOptionsChange(ordered)
  }

  private setChosen(option: OrderExtra, isChosen: boolean) {
    const others = this.props.chosen.filter(({ key }) => key !== option.key)
    this.reportChosen(isChosen ? [...others, option] : others)
  }

  render({ options, chosen }: OrderOptionsProps) {
    if (!options.length) return null
    const ordered = getOrderExtras(options, chosen)
    return (
      <div id="pm-checkout-options" class="pm-card">
        {options.map(option => (
          <Checkbox
            key={option.key}
            class={option.required ? 'option-required' : ''}
            disabled={option.required}
            checked={ordered.includes(option)}
            onCheck={isChosen => this.setChosen(option, isChosen)}
          >
            <span class="pm-item-text">
              <span>
                {option.display_name}{' '}
                <span class="pm-note" translate={false}>
                  {option.display_fee}
                </span>
              </span>
              {option.subtitle && <small>{option.subtitle}</small>}
            </span>
          </Checkbox>
        ))}
      </div>
    )
  }
}
